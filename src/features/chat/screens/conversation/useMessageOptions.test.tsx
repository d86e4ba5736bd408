import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { ToastContext } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import type { ShownMessage } from '../../conversation/chatComponentProps';
import { EditMessageModal } from '../../message/EditMessageModal';
import { editMessage } from '../../operations/changes';
import { useMessageOptions } from './useMessageOptions';

vi.mock('../../operations/changes', () => ({ editMessage: vi.fn() }));

const chat = { id: 'pair', users: ['ann', 'zoe'] };
const message: ShownMessage = {
  id: 'm',
  chatId: chat.id,
  senderId: 'ann',
  createdAt: 1,
  messageType: 'text',
  messageData: 'Tow',
};

function Conversation() {
  const options = useMessageOptions(chat, [message]);
  const edit = () => {
    options.showOptions(message);
    options.onOption(message, 'edit');
  };
  return (
    <>
      <button onClick={edit}>Edit</button>
      <EditMessageModal
        visible={options.isEdit}
        message={options.selectedMessage}
        onCancel={options.cancelEditing}
        onSubmit={options.onEdit}
      />
    </>
  );
}

test('an edit that could not be stored says so and keeps its text, and the next try closes the editor', async () => {
  const save = vi.fn(async () => {}).mockRejectedValueOnce(new Error('offline'));
  vi.mocked(editMessage).mockReturnValue(save);
  const toast = { show: vi.fn() };
  renderInScreen(
    <Provider store={createStore()}>
      <ToastContext value={toast}>
        <Conversation />
      </ToastContext>
    </Provider>,
  );
  fireEvent.click(screen.getByText('Edit'));
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Two' } });
  fireEvent.click(screen.getByText('Save'));
  await waitFor(() => expect(toast.show.mock.calls).toEqual([['Network error. Please try again']]));
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('Two');

  fireEvent.click(screen.getByText('Save'));
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull());
  expect(vi.mocked(editMessage).mock.calls.map(([edited]) => edited.messageData)).toEqual(['Two', 'Two']);
});
