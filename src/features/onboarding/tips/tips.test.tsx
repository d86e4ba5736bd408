import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { useModalState } from '@/components/hooks/hooks';
import { TextInput } from '@/components/inputs/TextInput';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { AppTips } from './AppTips';
import { OverlayManagerView } from './OverlayManagerView';

vi.mock('@/components/theme/useDimensions', () => ({ useDimensions: () => ({ width: 400, height: 800 }) }));

beforeEach(() => {
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(10, 10, 100, 40));
});
afterEach(() => vi.useRealTimers());

test('the tips of a group show in their order until they are turned off, and the controls keep their state', async () => {
  const store = createStore();
  renderInScreen(
    <Provider store={store}>
      <AppTips>
        <OverlayManagerView tipGroup="schedule" tip="schedule_repeat" />
        <OverlayManagerView tipGroup="schedule" tip="schedule_weekdays">
          <TextInput />
        </OverlayManagerView>
      </AppTips>
    </Provider>,
  );
  const field = screen.getByRole('textbox');
  await screen.findByRole('dialog', { name: 'Week Days' }, { timeout: 15_000 });
  fireEvent.click(screen.getByText('Next'));
  await screen.findByRole('dialog', { name: 'Repeat Week Day Pattern' });
  fireEvent.click(screen.getByText('Turn off tips'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(store.getState().tips.disabled).toBe(true);
  expect(screen.getByRole('textbox')).toBe(field);
});

test('a tip waits until the dialog over its control has closed', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const store = createStore();
  function Covered() {
    const [visible, toggle] = useModalState(true);
    return (
      <>
        <OverlayManagerView tipGroup="schedule" tip="schedule_weekdays" />
        <AppCenterModal label="Time" visible={visible} onRequestClose={toggle(false)} />
      </>
    );
  }
  renderInScreen(
    <Provider store={store}>
      <AppTips>
        <Covered />
      </AppTips>
    </Provider>,
  );
  const activeTip = async () => {
    // One second for the control to settle, one for the request.
    await act(() => vi.advanceTimersByTimeAsync(1000));
    await act(() => vi.advanceTimersByTimeAsync(1000));
    return store.getState().tips.activeTip?.tip;
  };
  expect(await activeTip()).toBeUndefined();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(await activeTip()).toBe('schedule_weekdays');
});
