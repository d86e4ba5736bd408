import { fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { vi } from 'vitest';
import { ToastContext } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import type { Editor } from '../editor/useEditor';
import type { Saves } from '../editor/useSaves';
import { ClockInSection, type WaitingPress } from './ClockInSection';

const actions = {
  onSubmit: vi.fn(),
  clockIn: vi.fn(),
  clockOut: vi.fn(),
  startLunch: vi.fn(),
  endLunch: vi.fn(),
};
const toast = { show: vi.fn() };

/** The position, as the search for it has left it. */
const LOCATIONS = { runs: undefined, failed: null, done: {} };

interface SectionProps {
  search: keyof typeof LOCATIONS;
  isRunning?: boolean;
  clockingIn?: boolean;
}

function Section({ search, isRunning = false, clockingIn = true }: SectionProps) {
  const [waiting, setWaiting] = useState<WaitingPress>();
  const state = { workDay: {}, opened: isRunning ? {} : undefined, clockingIn };
  const shown = { showLocation: true, showClockIn: true, showClockOut: true, showStartLunch: true, canEdit: true };
  const editor = { ...shown, state, company: {}, timerActive: isRunning } as unknown as Editor;
  const saves = { ...actions, location: LOCATIONS[search], waiting, setWaiting } as unknown as Saves;
  return (
    <ToastContext value={toast}>
      <ClockInSection editor={editor} saves={saves} />
    </ToastContext>
  );
}

beforeEach(() => vi.useFakeTimers({ now: 1000 }));
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});

test.each([
  ['Clock In', 'clockIn', false],
  ['Clock Out', 'clockOut', true],
  ['Start Break', 'startLunch', true],
] as const)('"%s" counts from its press, once the position is found', (name, action, isRunning) => {
  const { rerender } = renderInScreen(<Section isRunning={isRunning} search="runs" />);
  fireEvent.click(screen.getByRole('button', { name }));
  expect(toast.show).toHaveBeenCalledWith('Finding location. Please wait.');
  vi.advanceTimersByTime(8000);
  expect(actions[action]).not.toHaveBeenCalled();
  rerender(<Section isRunning={isRunning} search="done" />);
  vi.advanceTimersByTime(100);
  expect(actions[action].mock.calls).toEqual([[1000]]);
});

test('nothing is clocked without a position that is to be recorded', () => {
  const { rerender } = renderInScreen(<Section search="runs" />);
  fireEvent.click(screen.getByRole('button', { name: 'Clock In' }));
  rerender(<Section search="failed" />);
  vi.advanceTimersByTime(100);
  rerender(<Section search="done" />);
  vi.advanceTimersByTime(100);
  expect(actions.clockIn).not.toHaveBeenCalled();
});

test('whoever turns to entering hours meanwhile is not clocked in', () => {
  const { rerender } = renderInScreen(<Section search="runs" />);
  fireEvent.click(screen.getByRole('button', { name: 'Clock In' }));
  rerender(<Section clockingIn={false} search="runs" />);
  rerender(<Section clockingIn={false} search="done" />);
  vi.advanceTimersByTime(100);
  expect(actions.clockIn).not.toHaveBeenCalled();
});
