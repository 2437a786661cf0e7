// @vitest-environment jsdom
import { App as appPlugin } from '@capacitor/app';
import { afterEach, expect, test, vi } from 'vitest';
import { followBackButton } from './backButton';
import { showSplashScreen } from './splashScreen';

vi.mock('@capacitor/app', () => ({ App: { addListener: vi.fn(), exitApp: vi.fn() } }));

afterEach(() => {
  vi.useRealTimers();
});

test('the splash screen stands for 2.8 seconds, and longer where the application comes later', async () => {
  vi.useFakeTimers();
  const start = () => {
    document.documentElement.className = 'splash dark';
    document.body.innerHTML = '<div id="pre-splash"></div>';
    const show = vi.fn();
    let arrive = () => {};
    void showSplashScreen(new Promise((resolve) => (arrive = () => resolve(show))));
    return { show, arrive, picture: document.getElementById('pre-splash') as HTMLElement };
  };
  const early = start();
  expect(document.documentElement.className).toBe('dark');
  early.arrive();
  await vi.advanceTimersByTimeAsync(2199);
  expect(early.picture.style.opacity).toBe('');
  await vi.advanceTimersByTimeAsync(600);
  expect([early.picture.style.opacity, early.show.mock.calls.length]).toEqual(['0', 0]);
  await vi.advanceTimersByTimeAsync(1);
  expect([early.picture.isConnected, early.show.mock.calls.length]).toEqual([false, 1]);

  const late = start();
  await vi.advanceTimersByTimeAsync(9000);
  expect([late.picture.style.opacity, late.show.mock.calls.length]).toEqual(['', 0]);
  late.arrive();
  await vi.advanceTimersByTimeAsync(0);
  expect([late.picture.isConnected, late.show.mock.calls.length]).toEqual([false, 1]);
});

test('a page that was left before the application stood begins anew for whoever comes back, and only then', async () => {
  vi.useFakeTimers();
  const reload = vi.fn();
  vi.stubGlobal('location', { reload });
  const comeBack = () => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  const shown = showSplashScreen(Promise.resolve(() => {}));
  comeBack();
  await vi.runAllTimersAsync();
  await shown;
  comeBack();
  expect(reload).toHaveBeenCalledTimes(1);
  vi.unstubAllGlobals();
});

test('the device’s back button steps back, or leaves from the first page', () => {
  const back = vi.spyOn(window.history, 'back').mockImplementation(() => {});
  followBackButton();
  const press = vi.mocked(appPlugin.addListener).mock.calls[0]?.[1] as unknown as (event: { canGoBack: boolean }) => void;
  press({ canGoBack: true });
  expect([back.mock.calls.length, vi.mocked(appPlugin.exitApp).mock.calls.length]).toEqual([1, 0]);
  press({ canGoBack: false });
  expect([back.mock.calls.length, vi.mocked(appPlugin.exitApp).mock.calls.length]).toEqual([1, 1]);
});
