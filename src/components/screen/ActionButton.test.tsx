/*
 * Checks when presses on the floating button count, and how its list of options opens and closes.
 * The first two tests run on a fake clock, because the outcome depends on the time between
 * presses.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, vi } from 'vitest';
import { ActionButton } from './ActionButton';
import { ActionButtonContainer } from './ActionButtonContainer';
import { ActionOptionsButton } from './ActionOptionsButton';
import { SvgIds } from '../icons/Icon';
import { renderInScreen } from '../renderInScreen';

afterEach(() => void vi.useRealTimers());

test('presses in quick succession count once; each of them opens the guard again', () => {
  vi.useFakeTimers();
  const counted: number[] = [];
  const start = Date.now();
  render(<ActionButton onPress={() => counted.push(Date.now() - start)} />);
  for (const time of [0, 300, 550, 850]) {
    // The times count from the start, so the clock moves on only by what is left until the next
    // one.
    vi.advanceTimersByTime(start + time - Date.now());
    fireEvent.click(screen.getByRole('button', { name: 'Add' }));
  }
  // The press at 0 shuts the guard until 500, so 300 is lost but sets a timer of its own for 800.
  // The press at 550 counts and shuts the guard again; the timer from 300 opens it at 800, before
  // its own would at 1050. That is why 850 counts.
  expect(counted).toEqual([0, 550, 850]);
});

const options = ['clock-in', 'work-day', 'schedule'].map((value) => ({ value, text: value, icon: SvgIds.clock }));
const main = () => screen.getByRole('button', { name: /Add|Close/ });
const isOpen = () => main().getAttribute('aria-expanded') === 'true';

test('options open over an underlay, also by a double tap; a choice, the underlay, Escape and the button close them', () => {
  vi.useFakeTimers();
  // Longer than the 500 ms for which a press keeps the guard shut.
  const pause = () => act(() => vi.advanceTimersByTime(600));
  const chosen: string[] = [];
  renderInScreen(
    <ActionButtonContainer>
      <ActionOptionsButton options={options} onOptionPress={(value) => chosen.push(value)} />
    </ActionButtonContainer>,
  );
  const underlay = screen.getByTestId('underlay');
  // The underlay is found before the options open, so its presence says nothing; whether it takes
  // touches does.
  const takesTouches = () => getComputedStyle(underlay).pointerEvents !== 'none';
  expect([isOpen(), takesTouches()]).toEqual([false, false]);
  const ways = [
    () => fireEvent.click(main()),
    () => fireEvent.click(screen.getByText('work-day')),
    () => fireEvent.click(underlay.firstElementChild ?? underlay),
    () => fireEvent.keyDown(screen.getByText('schedule'), { key: 'Escape' }),
  ];
  for (const way of ways) {
    // No time passes between the two clicks: the second must not close what the first has opened.
    fireEvent.click(main());
    fireEvent.click(main());
    expect([isOpen(), takesTouches()]).toEqual([true, true]);
    pause();
    way();
    expect([isOpen(), takesTouches()]).toEqual([false, false]);
    pause();
  }
  // Escape is the last way tried, and focus must be on the button after it.
  expect(document.activeElement).toBe(main());
  // Only one of the four ways picks an option; the others must close without a choice.
  expect(chosen).toEqual(['work-day']);
});

test('a single option runs at once', () => {
  const onOptionPress = vi.fn();
  // With one option the button bears that option's name, and a press reports its value without a
  // list in between.
  render(<ActionOptionsButton options={options.slice(0, 1)} onOptionPress={onOptionPress} />);
  act(() => screen.getByRole('button', { name: 'clock-in' }).click());
  expect(onOptionPress).toHaveBeenCalledWith('clock-in');
});
