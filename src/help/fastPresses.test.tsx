// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { MemoryRouter } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { DomainProvider } from '../i18n/domain';
import { HelpPanel } from './HelpPanel';
import { OnboardingModal } from './OnboardingModal';

/**
 * The browser counts quick clicks in detail: 1 for a single tap, 2 for the second half of a double
 * tap.
 */
const tap = (element: Element, detail = 1) => fireEvent.click(element, { detail });
/**
 * The names looked up here are translation keys, such as modal.next, since the test loads no
 * catalogs.
 */
const button = (name: string) => screen.getByRole('button', { name });
// jsdom gives elements no scrollTo, and useNewView calls it when a card or slide appears.
Element.prototype.scrollTo = () => {};
afterEach(cleanup);

test('the second half of a double tap closes neither the help just opened nor its last card just reached', () => {
  const onClose = vi.fn();
  const { container } = render(
    <MemoryRouter>
      <HelpPanel open onClose={onClose} />
    </MemoryRouter>,
    { wrapper: DomainProvider },
  );
  // The backdrop comes first in the panel's fragment, so it is the first child.
  tap(container.firstElementChild as Element, 2);
  // The router starts at "/", whose guide has seven cards: six presses reach the last.
  for (let card = 1; card < 7; card++) tap(button('panel.next'));
  tap(button('panel.letsGo'), 2);
  expect(onClose).not.toHaveBeenCalled();
  // Shows that the button does work, so the expectation above was not met by a dead one.
  tap(button('panel.letsGo'));
  expect(onClose).toHaveBeenCalledOnce();
});

test('the second half of a double tap neither closes the tutorial at its last slide nor leads back', () => {
  const onClose = vi.fn();
  render(<OnboardingModal open onClose={onClose} />, { wrapper: DomainProvider });
  const slides = screen.getAllByRole('tab');
  tap(slides.at(-2) as Element);
  tap(button('modal.next'));
  tap(button('modal.letsGo'), 2);
  expect(onClose).not.toHaveBeenCalled();
  tap(slides.at(-3) as Element, 2);
  expect(screen.getByText(`${slides.length} / ${slides.length}`)).toBeTruthy();
});

test('arrow keys pressed faster than the slides are drawn each lead one on, up to the last', () => {
  render(<OnboardingModal open onClose={vi.fn()} />, { wrapper: DomainProvider });
  const slides = screen.getAllByRole('tab');
  const shown = (slide: number) => screen.getByText(`${slide} / ${slides.length}`);
  // Starts on the second slide, because the arrow does not lead past the domain picker on the
  // first.
  tap(slides[1] as Element);
  const press = (key: string, times: number) =>
    act(() => {
      for (let i = 0; i < times; i++) window.dispatchEvent(new KeyboardEvent('keydown', { key }));
    });
  // Nothing is drawn until act ends. From slide 2 three steps must give 5; counted from the drawn
  // slide they would give 3.
  press('ArrowRight', 3);
  expect(shown(5)).toBeTruthy();
  press('ArrowRight', slides.length);
  expect(shown(slides.length)).toBeTruthy();
  press('ArrowLeft', slides.length + 1);
  expect(shown(1)).toBeTruthy();
});
