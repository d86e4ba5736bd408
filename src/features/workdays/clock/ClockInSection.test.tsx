import { fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { vi } from 'vitest';
import { ToastContext } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import { ClockInSection, type WaitingPress } from './ClockInSection';

const actions = {
  onToggleClockIn: vi.fn(),
  onSubmit: vi.fn(),
  onClockIn: vi.fn(),
  onClockOut: vi.fn(),
  onStartLunch: vi.fn(),
  onEndLunch: vi.fn(),
};
const toast = { show: vi.fn() };

interface SectionProps {
  isRunning: boolean;
  isClockingIn?: boolean;
  isLocating: boolean;
  lacksLocation: boolean;
}

function Section({ isRunning, isClockingIn = true, ...search }: SectionProps) {
  const [waiting, setWaiting] = useState<WaitingPress>();
  return (
    <ToastContext value={toast}>
      <ClockInSection
        {...actions}
        {...search}
        waiting={waiting}
        onWait={setWaiting}
        timerActive={isRunning}
        showClockIn
        showClockOut
        showStartLunch
        canEdit
        isEditing={isRunning}
        isClockingIn={isClockingIn}
        isOnBreak={false}
        duration={0}
        submitLoading={false}
        clockOutLoading={false}
        lunchLoading={false}
      />
    </ToastContext>
  );
}

beforeEach(() => vi.useFakeTimers({ now: 1000 }));
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});

test.each([
  ['Clock In', 'onClockIn', false],
  ['Clock Out', 'onClockOut', true],
  ['Start Break', 'onStartLunch', true],
] as const)('"%s" counts from its press, once the position is found', (name, action, isRunning) => {
  const { rerender } = renderInScreen(<Section isRunning={isRunning} isLocating lacksLocation={false} />);
  fireEvent.click(screen.getByRole('button', { name }));
  expect(toast.show).toHaveBeenCalledWith('Finding location. Please wait.');
  vi.advanceTimersByTime(8000);
  expect(actions[action]).not.toHaveBeenCalled();
  rerender(<Section isRunning={isRunning} isLocating={false} lacksLocation={false} />);
  vi.advanceTimersByTime(100);
  expect(actions[action].mock.calls).toEqual([[1000]]);
});

test('nothing is clocked without a position that is to be recorded', () => {
  const { rerender } = renderInScreen(<Section isRunning={false} isLocating lacksLocation={false} />);
  fireEvent.click(screen.getByRole('button', { name: 'Clock In' }));
  rerender(<Section isRunning={false} isLocating={false} lacksLocation />);
  vi.advanceTimersByTime(100);
  rerender(<Section isRunning={false} isLocating={false} lacksLocation={false} />);
  vi.advanceTimersByTime(100);
  expect(actions.onClockIn).not.toHaveBeenCalled();
});

test('whoever turns to entering hours meanwhile is not clocked in', () => {
  const { rerender } = renderInScreen(<Section isRunning={false} isLocating lacksLocation={false} />);
  fireEvent.click(screen.getByRole('button', { name: 'Clock In' }));
  rerender(<Section isRunning={false} isClockingIn={false} isLocating lacksLocation={false} />);
  rerender(<Section isRunning={false} isClockingIn={false} isLocating={false} lacksLocation={false} />);
  vi.advanceTimersByTime(100);
  expect(actions.onClockIn).not.toHaveBeenCalled();
});
