import { Navigate, Route, Routes } from 'react-router';
import { AnalysisPage } from '../analysis/AnalysisPage';
import { PrivacyPage } from '../help/PrivacyPage';
import { TermsPage } from '../help/TermsPage';
import { SessionsHomePage } from '../sessions/HomePage';
import { SessionDetailPage } from '../sessions/SessionPage';
import { AppShell } from './AppShell';
import { IconPreviewPage } from './IconPreviewPage';
import { PageModule } from './pageModules';

const loadTimesPage = async () => (await import('../stopwatch/TimesPage')).TimesPage;
const loadCalculatorPage = async () => (await import('../calculator/CalculatorPage')).CalculatorPage;
const loadCoachingPage = async () => (await import('../coaching/CoachingPage')).CoachingPage;

/** An address that is none of these shows an empty page. */
export function AppRoutes() {
  return (
    <Routes>
      <Route element={<AppShell />}>
        <Route path="/" element={<SessionsHomePage />} />
        <Route path="/session/:id" element={<SessionDetailPage />} />
        <Route path="/times" element={<PageModule load={loadTimesPage} />} />
        <Route path="/calculator" element={<PageModule load={loadCalculatorPage} />} />
        <Route path="/coaching" element={<PageModule load={loadCoachingPage} />} />
        <Route path="/analysis" element={<AnalysisPage />} />
        <Route path="/stopwatch" element={<PageModule load={loadTimesPage} />} />
        <Route path="/philosophy" element={<Navigate to="/coaching" replace />} />
        <Route path="/privacy" element={<PrivacyPage />} />
        <Route path="/terms" element={<TermsPage />} />
        <Route path="/icon-preview" element={<IconPreviewPage />} />
      </Route>
    </Routes>
  );
}
