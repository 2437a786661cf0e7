import { Outlet } from 'react-router';

/** What the shell hands to the page of the current route. */
export interface AppShellOutletContext {
  openOnboarding: () => void;
}

export function AppShell() {
  const context: AppShellOutletContext = { openOnboarding: () => {} };
  return (
    <main id="main-content" className="mx-auto max-w-5xl px-4 py-4 pb-24 sm:pb-8">
      <Outlet context={context} />
    </main>
  );
}
