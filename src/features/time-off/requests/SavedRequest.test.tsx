import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { generateDefaultTimeOffRequestState } from '@/domain/timeOff/requests';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { approveRequest } from '../operations/requests';
import { SavedRequest } from './SavedRequest';

vi.mock('../operations/requests');

const open = (request: TimeOffRequest) =>
  renderInScreen(
    <Provider store={createStore(seenBy('olga'))}>
      <AlertProvider>
        <SavedRequest request={request} viewer={{ id: 'olga', isAdmin: true }} onDeleted={vi.fn()} />
      </AlertProvider>
    </Provider>,
  );

test.each([
  ['request-not-pending', 'Already Decided'],
  ['record-deleted', 'Already Deleted'],
  ['timeout', 'Approval not submitted'],
])('a decision that fails with "%s" is answered with "%s"', async (message, title) => {
  vi.mocked(approveRequest).mockReturnValue(() => Promise.reject(new Error(message)));
  open({ ...generateDefaultTimeOffRequestState('ann'), approvalStatus: 'pending' });
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Approved' })));
  await screen.findByText(title);
});

test.each([
  ['is paid in part', ['2024-03-04'], true],
  ['is not paid', [], false],
])(
  'an admin who deletes leave that %s is warned only if its days could be owed twice',
  async (_, paidDays, isWarned) => {
    const request = { ...generateDefaultTimeOffRequestState('ann'), days: ['2024-03-04', '2024-03-05'], paidDays };
    open(request);
    fireEvent.click(screen.getByRole('button', { name: 'Delete' }));
    await screen.findByText(/Are you sure/);
    expect(screen.queryByText(/will be unpaid if you enter them again/) !== null).toBe(isWarned);
  },
);
