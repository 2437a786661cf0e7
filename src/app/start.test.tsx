// @vitest-environment jsdom
import { App as appPlugin } from '@capacitor/app';
import { act, cleanup, render } from '@testing-library/react';
import { StrictMode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { followBackButton } from './backButton';
import { SplashScreen } from './SplashScreen';

vi.mock('@capacitor/app', () => ({ App: { addListener: vi.fn(), exitApp: vi.fn() } }));

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('the splash screen takes over from the page and hands over once, after 2800 ms and not before', () => {
  vi.useFakeTimers();
  document.documentElement.className = 'splash dark';
  document.body.innerHTML = '<div id="pre-splash"></div>';
  const onDone = vi.fn();
  render(
    <StrictMode>
      <SplashScreen onDone={onDone} />
    </StrictMode>,
  );
  expect([document.documentElement.className, document.getElementById('pre-splash')]).toEqual(['dark', null]);
  act(() => vi.advanceTimersByTime(2799));
  expect(onDone).not.toHaveBeenCalled();
  act(() => vi.advanceTimersByTime(5000));
  expect(onDone).toHaveBeenCalledOnce();
});

test('the device’s back button steps back, or leaves from the first page; its subscription ends even when it arrives late', async () => {
  const remove = vi.fn();
  let arrive = (_: { remove: () => void }) => {};
  vi.mocked(appPlugin.addListener).mockReturnValue(
    new Promise((resolve) => {
      arrive = resolve as typeof arrive;
    }) as never,
  );
  const back = vi.spyOn(window.history, 'back').mockImplementation(() => {});
  const end = followBackButton();
  const press = vi.mocked(appPlugin.addListener).mock.calls[0]?.[1] as unknown as (event: { canGoBack: boolean }) => void;
  press({ canGoBack: true });
  expect([back.mock.calls.length, vi.mocked(appPlugin.exitApp).mock.calls.length]).toEqual([1, 0]);
  press({ canGoBack: false });
  expect([back.mock.calls.length, vi.mocked(appPlugin.exitApp).mock.calls.length]).toEqual([1, 1]);

  end();
  arrive({ remove: remove as () => void });
  await vi.waitFor(() => expect(remove).toHaveBeenCalledOnce());
});
