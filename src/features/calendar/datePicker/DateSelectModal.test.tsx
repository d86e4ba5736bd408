import { fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { AppDateInput } from './AppDateInput';
import { DateSelectModal } from './DateSelectModal';

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

test('a day that its owner refuses is not handed over and keeps the modal open', () => {
  const [setDate, onClose] = [vi.fn(), vi.fn()];
  const isEarly = (day: string) => day < '2024-03-01';
  renderInScreen(
    <DateSelectModal visible formatted date="2024-01-31" dateSelectConfirmation={isEarly} {...{ setDate, onClose }} />,
  );
  press('Next');
  press(/March 2,/);
  press('Confirm');
  expect(onClose).not.toHaveBeenCalled();
  press(/February 26,/);
  press('Confirm');
  expect(setDate.mock.calls).toEqual([['2024-02-26']]);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('Enter chooses the day that the keyboard stands on, and confirms the chosen one', () => {
  const [setDate, onClose] = [vi.fn(), vi.fn()];
  renderInScreen(<DateSelectModal visible formatted date="2024-02-10" {...{ setDate, onClose }} />);
  const pressEnter = () => {
    const day = screen.getByRole('button', { name: /February 12,/ });
    fireEvent.keyDown(day, { key: 'Enter' });
    fireEvent.keyUp(day, { key: 'Enter' });
  };
  pressEnter();
  expect(onClose).not.toHaveBeenCalled();
  press(/February 12,/);
  pressEnter();
  expect(setDate.mock.calls).toEqual([['2024-02-12']]);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('with dayPressUpdates it hands over the day it opens on and each pressed one, and Close only closes', () => {
  const setDate = vi.fn();
  renderInScreen(
    <DateSelectModal visible formatted dayPressUpdates date="2024-02-10" setDate={setDate} onClose={vi.fn()} />,
  );
  press(/February 12,/);
  press('Close');
  expect(setDate.mock.calls).toEqual([['2024-02-10'], ['2024-02-12']]);
});

test('a field opens on its own date in its own format, also right after a cancelled choice', () => {
  const days: string[] = [];
  renderInScreen(
    <AppDateInput
      formatted
      title="Due"
      date="03/02/2024"
      dateFormat="DD/MM/YYYY"
      onChangeDate={(day) => days.push(day)}
    />,
  );
  press('Due, 03/02/2024');
  press(/February 12,/);
  press('Cancel');
  fireEvent.click(screen.getByLabelText('Due, 03/02/2024'));
  press('Confirm');
  expect(days).toEqual(['2024-02-03']);
});
