import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { vi } from 'vitest';
import { AppButton } from '../buttons/AppButton';
import { TextInput } from '../inputs/TextInput';
import { renderInScreen } from '../renderInScreen';
import { AlertProvider } from './AlertProvider';
import { AppCenterModal } from './AppCenterModal';
import { useFormWrite } from './useWrite';
import { type DialogFrame, withFreshStart } from './withFreshStart';

const save = vi.fn<() => Promise<void>>();

const Form = withFreshStart((dialog: DialogFrame) => {
  const { write } = useFormWrite(dialog);
  return (
    <AppCenterModal {...dialog}>
      <TextInput accessibilityLabel="Name" />
      <AppButton title="Save" onPress={() => write(save)} />
      <AppButton title="Cancel" onPress={dialog.onRequestClose} />
    </AppCenterModal>
  );
});

function Opener() {
  const [visible, setVisible] = useState(false);
  return (
    <>
      <AppButton title={visible ? 'Open' : 'Closed'} onPress={() => setVisible(true)} />
      <Form visible={visible} onRequestClose={() => setVisible(false)} />
    </>
  );
}

const press = (name: string) => act(async () => void fireEvent.click(screen.getByText(name)));
const mayLeavePage = () => fireEvent(window, new Event('beforeunload', { cancelable: true }));
const field = () => screen.getAllByLabelText<HTMLInputElement>('Name').at(-1);

test('a form takes no text while it is saved, and closes after its own save only', async () => {
  let answer = () => {};
  const late = new Promise<void>((resolve) => (answer = resolve));
  save.mockReturnValueOnce(late).mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce();
  renderInScreen(
    <AlertProvider>
      <Opener />
    </AlertProvider>,
  );
  await press('Closed');
  await press('Save');
  await press('Save');
  expect(save).toHaveBeenCalledTimes(1);
  expect(field()?.readOnly).toBe(true);

  await press('Cancel');
  expect(mayLeavePage()).toBe(false);
  await press('Closed');
  await act(async () => answer());
  expect(mayLeavePage()).toBe(true);
  expect(field()?.readOnly).toBe(false);
  await press('Save');
  await screen.findByText('Something went wrong');
  expect(screen.queryByText('Open')).not.toBeNull();
  expect(field()?.readOnly).toBe(false);
  await press('Save');
  await screen.findByText('Closed');
});
