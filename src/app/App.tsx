import { lazy, Suspense } from 'react';
import { createBrowserRouter, Navigate, RouterProvider } from 'react-router';
import { AnalysisPage } from '../analysis/AnalysisPage';
import { PrivacyPage } from '../help/PrivacyPage';
import { TermsPage } from '../help/TermsPage';
import { DomainProvider } from '../i18n/domain';
import { StopwatchProvider } from '../recorder/cycleState';
import { SessionsHomePage } from '../sessions/HomePage';
import { SessionDetailPage } from '../sessions/SessionPage';
import { ToastProvider } from '../ui/toasts';
import { AppShell } from './AppShell';

const TimesPage = lazy(async () => ({ default: (await import('../stopwatch/TimesPage')).TimesPage }));
const CalculatorPage = lazy(async () => ({ default: (await import('../calculator/CalculatorPage')).CalculatorPage }));
const CoachingPage = lazy(async () => ({ default: (await import('../coaching/CoachingPage')).CoachingPage }));

const router = createBrowserRouter(
  [
    {
      element: <AppShell />,
      children: [
        { path: '/', element: <SessionsHomePage /> },
        { path: '/session/:id', element: <SessionDetailPage /> },
        { path: '/times', element: <TimesPage /> },
        { path: '/calculator', element: <CalculatorPage /> },
        { path: '/coaching', element: <CoachingPage /> },
        { path: '/analysis', element: <AnalysisPage /> },
        { path: '/stopwatch', element: <TimesPage /> },
        { path: '/philosophy', element: <Navigate to="/coaching" replace /> },
        { path: '/privacy', element: <PrivacyPage /> },
        { path: '/terms', element: <TermsPage /> },
      ],
    },
  ],
  { basename: import.meta.env.BASE_URL },
);

export function App() {
  document.getElementById('pre-splash')?.remove();
  document.documentElement.classList.remove('splash');
  return (
    <ToastProvider>
      <DomainProvider>
        <StopwatchProvider>
          <Suspense>
            <RouterProvider router={router} />
          </Suspense>
        </StopwatchProvider>
      </DomainProvider>
    </ToastProvider>
  );
}
