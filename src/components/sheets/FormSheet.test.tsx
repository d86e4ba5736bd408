import { act, fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { AlertProvider } from '../dialogs/AlertProvider';
import { renderInScreen } from '../renderInScreen';
import { FormSheet } from './FormSheet';

const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
const form = (onRequestClose: () => void, waiting: boolean) => (
  <AlertProvider>
    <FormSheet visible title="Job" {...{ waiting, onRequestClose }} onSave={() => {}}>
      {null}
    </FormSheet>
  </AlertProvider>
);

test.each([
  { answer: 'Yes', begins: false, closes: 0 },
  { answer: 'No', begins: false, closes: 1 },
  { answer: 'No', begins: true, closes: 0 },
])('a form whose Save waits is left after a question: $answer, begins: $begins', async ({ answer, begins, closes }) => {
  const close = vi.fn();
  const { rerender } = renderInScreen(form(close, true));
  await press('Close');
  expect(close).not.toHaveBeenCalled();
  if (begins) rerender(form(close, false));
  await press(answer);
  await act(async () => {});
  expect(close).toHaveBeenCalledTimes(closes);
});
