import { type ReactNode, Suspense, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BrowserRouter } from 'react-router';
import { db } from '../db/schema';
import { DomainProvider } from '../i18n/domain';
import { StopwatchProvider } from '../recorder/cycleState';
import { Spinner } from '../ui/Spinner';
import { ToastProvider } from '../ui/toasts';
import { registerAutosaveHooks } from './autosaveHooks';
import { followBackButton } from './backButton';
import { ErrorBoundary } from './ErrorBoundary';
import { AppRoutes } from './routes';
import { SplashScreen } from './SplashScreen';

export function App() {
  const { i18n } = useTranslation();
  const [ready, setReady] = useState(false);

  useEffect(registerAutosaveHooks, []);
  useEffect(followBackButton, []);
  useEffect(() => {
    document.documentElement.lang = i18n.language;
  }, [i18n.language]);

  if (!ready) return <SplashScreen onDone={() => setReady(true)} />;
  return (
    <ErrorBoundary>
      <OpenDatabase>
        <ToastProvider>
          <DomainProvider>
            <StopwatchProvider>
              <BrowserRouter basename={import.meta.env.BASE_URL}>
                <Suspense fallback={<FullScreenSpinner />}>
                  <AppRoutes />
                </Suspense>
              </BrowserRouter>
            </StopwatchProvider>
          </DomainProvider>
        </ToastProvider>
      </OpenDatabase>
    </ErrorBoundary>
  );
}

/** A database that can't be opened must not look like an empty one: live queries keep silent about it. */
function OpenDatabase({ children }: { children: ReactNode }) {
  const { t } = useTranslation('common');
  const [failure, setFailure] = useState<Error>();
  useEffect(() => {
    db.open().catch(setFailure);
  }, []);
  if (failure) throw new Error(`${firstClause(t('privacy.s3Text'))}.\n${ownReason(failure)}`, { cause: failure });
  return children;
}

/** Most often the browser blocks site data. What there is to say about it begins the text on where the data lies. */
const firstClause = (text: string) => text.split(/[;；。·।]/u)[0];

/** The browser's words, without the errors that were put around them. */
function ownReason(failure: { message: string; inner?: Error }): string {
  return failure.inner ? ownReason(failure.inner) : failure.message;
}

function FullScreenSpinner() {
  return (
    <div className="flex h-dvh items-center justify-center">
      <Spinner size="lg" />
    </div>
  );
}
