import { act, render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { ToastContext } from '@/components/feedback/toast';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { ToastManager } from './ToastManager';

test('tells of chats and hours that could not be loaded, once for each try', () => {
  const store = createStore();
  const toast = { show: vi.fn() };
  render(
    <Provider store={store}>
      <ToastContext value={toast}>
        <ToastManager />
      </ToastContext>
    </Provider>,
  );
  const fail = (type: 'LOAD_CHAT_HISTORY_REQUEST_FAILURE' | 'WORK_DAYS_JOB_HISTORY_REQUEST_FAILURE') =>
    act(() => void store.dispatch({ type, error: 'timeout', jobId: 'roof' }));
  fail('LOAD_CHAT_HISTORY_REQUEST_FAILURE');
  fail('LOAD_CHAT_HISTORY_REQUEST_FAILURE');
  fail('WORK_DAYS_JOB_HISTORY_REQUEST_FAILURE');
  act(() => void store.dispatch({ type: ActionTypes.LOAD_CHAT_HISTORY_REQUEST }));
  fail('LOAD_CHAT_HISTORY_REQUEST_FAILURE');
  const network = 'Network error. Please try again';
  expect(toast.show.mock.calls).toEqual([[network], ['Failed to load. Please refresh.'], [network]]);
});
