import { Activity, type ReactNode, Suspense, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BrowserRouter } from 'react-router';
import { db } from '../db/schema';
import { DomainProvider } from '../i18n/domain';
import { despiteLeaving } from '../lib/leaving';
import { StopwatchProvider } from '../recorder/cycleState';
import { ErrorBoundary } from '../ui/ErrorBoundary';
import { Spinner } from '../ui/Spinner';
import { ToastProvider } from '../ui/toasts';
import { AppRoutes } from './routes';

/** Drawn out of sight while the splash screen stands; everything in it begins to live when it is shown. */
export function App({ isShown }: { isShown: boolean }) {
  const { i18n } = useTranslation();

  useEffect(() => {
    document.documentElement.lang = i18n.language;
  }, [i18n.language]);

  return (
    <Activity mode={isShown ? 'visible' : 'hidden'}>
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
    </Activity>
  );
}

/** A database that can't be opened must not look like an empty one: live queries keep silent about it. */
function OpenDatabase({ children }: { children: ReactNode }) {
  const { t } = useTranslation('common');
  const [failure, setFailure] = useState<Error>();
  useEffect(() => {
    despiteLeaving(() => db.open()).catch(setFailure);
  }, []);
  if (failure) throw new Error(`${t('errorBoundary.unreadable')}\n${ownReason(failure)}`, { cause: failure });
  return children;
}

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
