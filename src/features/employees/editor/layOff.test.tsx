import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { ToastContext } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import type { Alert } from '@/domain/platform/alerts';
import { lockWritesWhile } from '@/services/server/writeLock';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { EditEmployeeModalManager } from './EditEmployeeModalManager';

lockWritesWhile(() => true);

test.each([
  ['zoe', 'Failed to lay off employee. Please try again.'],
  ['123456', 'Failed to cancel invite. Please try again.'],
])('a failure to lay off %s is told once, and the editor stays', async (userId, message) => {
  const alert = vi.fn<Alert>((_title, _message, buttons) => buttons?.at(-1)?.onPress?.());
  const [toast, close] = [{ show: vi.fn() }, vi.fn()];
  renderInScreen(
    <Provider store={createStore(seenBy('ann'))}>
      <AlertContext value={{ alert }}>
        <ToastContext value={toast}>
          <EditEmployeeModalManager visible userId={userId} placement="test" onRequestClose={close} />
        </ToastContext>
      </AlertContext>
    </Provider>,
  );
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Layoff' })));
  expect(toast.show.mock.calls).toEqual([[message]]);
  expect(alert.mock.calls.map(([title]) => title)).toEqual(['Layoff Employee']);
  expect(close).not.toHaveBeenCalled();
});
