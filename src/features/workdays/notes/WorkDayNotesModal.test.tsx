import { fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { WorkDayNotesModal } from './WorkDayNotesModal';

test.each([
  ['untouched', undefined, []],
  ['rewritten', 'New', [[[expect.objectContaining({ text: 'New' })]]]],
])('a note stored as plain text, closed %s, is reported only if it changed', async (_, value, calls) => {
  const onNotesChange = vi.fn();
  const { unmount } = renderInScreen(
    <Provider store={createStore()}>
      <WorkDayNotesModal visible notes="Old" onRequestClose={() => {}} onNotesChange={onNotesChange} />
    </Provider>,
  );
  const field = await screen.findByDisplayValue('Old');
  if (value) fireEvent.change(field, { target: { value } });
  unmount();
  expect(onNotesChange.mock.calls).toEqual(calls);
});
