/*
 * Runs the passcode lock against a real store and a mocked verifyDev, entering each code in turn
 * and then looking at devVerified. The first row has an empty entry and four counted tries, the
 * last one right; the second spends its four before the right code comes.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { verifyDev } from '../operations/verifyDev';
import { DevScreenLock } from './DevScreenLock';

vi.mock('../operations/verifyDev');

test.each([
  ['the fourth try still opens it, and an empty one does not count', ['', 'wrong', 'lost', 'wrong', 'right'], true],
  ['the fifth does not', ['wrong', 'lost', 'wrong', 'wrong', 'right'], false],
])('the lock: %s', async (_, codes, isOpen) => {
  // A code of 'lost' rejects as a broken request would, so a failed call is shown to use up a try.
  vi.mocked(verifyDev).mockImplementation(async (code) => {
    if (code === 'lost') throw new Error('timeout');
    return { verified: code === 'right' };
  });
  const store = createStore();
  renderInScreen(
    <Provider store={store}>
      <DevScreenLock />
    </Provider>,
  );
  for (const value of codes) {
    fireEvent.change(screen.getByLabelText('Enter passcode'), { target: { value } });
    // Awaiting act lets the answer settle before the next code, since a press during loading is
    // ignored.
    await act(async () => fireEvent.click(screen.getByText('Verify')));
  }
  expect(store.getState().app.devVerified).toBe(isOpen);
});
