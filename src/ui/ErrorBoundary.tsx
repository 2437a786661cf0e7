/*
 * Catches an error thrown while the children are drawn and shows a fallback or an error screen
 * instead. The caught error goes into the state, and the next drawing chooses by it between the
 * children and the screen. Retrying clears the state, so the children are mounted anew, but failed
 * fetches must be forgotten before that. Reloading the page is the other way out, and it asks
 * first where a clock would be lost.
 */
import { IconAlertTriangle } from '@tabler/icons-react';
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { keptParts, reloadUnasked } from '../lib/keptParts';
import { NotLoadedError } from '../lib/loadOrReload';
import { askConfirm } from './ask';
import { forgetFailedParts } from './FetchedPart';

interface ErrorBoundaryProps {
  children: ReactNode;
  /** Shown instead of the error screen. */
  fallback?: ReactNode;
}

interface ErrorBoundaryState {
  hasError: boolean;
  error: Error | null;
  showDetails: boolean;
}

/**
 * Serves as first state and as the state after a retry. Since setState merges, it names all the
 * fields; without showDetails the next error would open with its details unfolded.
 */
const NO_ERROR: ErrorBoundaryState = { hasError: false, error: null, showDetails: false };

/** Puts an error screen in place of an interface that fails while it is drawn. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state = NO_ERROR;

  static getDerivedStateFromError(error: unknown): Partial<ErrorBoundaryState> {
    // Anything can be thrown, not just an Error. A thrown "x" becomes an Error with the message
    // "x"; null or undefined gives an empty message, for which the screen shows its text for
    // unknown errors.
    return { hasError: true, error: error instanceof Error ? error : new Error(String(error ?? '')) };
  }

  /**
   * Only logs. The component stack is handed over here and not to getDerivedStateFromError.
   */
  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    console.error('[ErrorBoundary]', error, componentStack);
  }

  /** Whoever comes back asks for it again. */
  override componentWillUnmount() {
    // A failed fetch stays stored as a rejected promise under its load function, beyond the life
    // of this component. A later mount would otherwise meet the same rejection at once.
    forgetFailedParts();
  }

  reset = () => {
    // Must come before the state is cleared: the redrawn children would else read the old
    // rejection and end up here again.
    forgetFailedParts();
    this.setState(NO_ERROR);
  };

  override render() {
    const { hasError, error, showDetails } = this.state;
    if (!hasError) return this.props.children;
    // A fallback of null counts as none given and brings the error screen. A given fallback gets
    // neither the error nor a way to retry.
    return (
      this.props.fallback ?? (
        <ErrorFallback
          error={error}
          showDetails={showDetails}
          onReset={this.reset}
          onToggleDetails={() => this.setState((shown) => ({ showDetails: !shown.showDetails }))}
        />
      )
    );
  }
}

interface ErrorFallbackProps {
  error: Error | null;
  showDetails: boolean;
  onReset: () => void;
  onToggleDetails: () => void;
}

function ErrorFallback({ error, showDetails, onReset, onToggleDetails }: ErrorFallbackProps) {
  const { t } = useTranslation(['common', 'recording']);
  // For such an error the screen leaves out the message and the retry button, and reloading
  // becomes the main action.
  const isOutdated = error instanceof NotLoadedError && error.isOutdated;
  const reload = () => {
    // A paused clock counts as much as a running one. Declining the question leaves the screen as
    // it is.
    const endsClock = keptParts().some(({ clock }) => clock);
    if (!endsClock) window.location.reload();
    else if (askConfirm(t('recording:times.confirmResetAll'))) reloadUnasked();
  };
  return (
    <div role="alert" className="flex min-h-[75dvh] items-center justify-center p-4 in-[.card]:min-h-0 in-[.card]:p-0">
      <div className="card flex w-full max-w-md flex-col items-center gap-4 p-6 text-center">
        <IconAlertTriangle size={40} className="text-bad" aria-hidden />
        <h1>{t('errorBoundary.title')}</h1>
        {!isOutdated && (
          <p className="max-w-full break-words whitespace-pre-line text-soft">
            {error?.message || t('errorBoundary.unknownError')}
          </p>
        )}
        <div className="flex flex-wrap justify-center gap-2">
          {!isOutdated && (
            <button type="button" className="btn btn-primary" onClick={onReset}>
              {t('errorBoundary.retry')}
            </button>
          )}
          <button type="button" className={`btn ${isOutdated ? 'btn-primary' : 'btn-outline'}`} onClick={reload}>
            {t('errorBoundary.reloadPage')}
          </button>
        </div>
        {error?.stack && (
          <button type="button" className="btn btn-plain" aria-expanded={showDetails} onClick={onToggleDetails}>
            {t(showDetails ? 'errorBoundary.hideDetails' : 'errorBoundary.showDetails')}
          </button>
        )}
        {error?.stack && showDetails && (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
          <pre tabIndex={0} className="max-h-48 w-full overflow-auto rounded-control bg-raised p-3 text-left text-xs">
            {error.stack}
          </pre>
        )}
      </div>
    </div>
  );
}
