import { act, fireEvent, screen, waitForElementToBeRemoved } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import { ToastProvider } from '@/components/feedback/toast';
import { pause } from '@/domain/utils/pause';
import { t } from '@/i18n';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { leaveCompany } from '../operations/membership';
import { UsersCompaniesList } from './UsersCompaniesList';

vi.mock('../operations/membership', () => ({ leaveCompany: vi.fn() }));

const changeCompany = vi.fn();
const own = { pin: 'zoe', owner: 'zoe', name: 'Own' };
const active = { pin: 'c', owner: 'olga', name: 'Active' };
const other = { pin: 'o', owner: 'bob', name: 'Other' };

const open = () =>
  renderInScreen(
    <Provider store={createStore(seenBy('zoe'))}>
      <ToastProvider>
        <AlertProvider>
          <UsersCompaniesList
            t={t}
            companies={[own, active, other]}
            companyInvites={[]}
            changeCompany={changeCompany}
            acceptCompanyInvite={() => {}}
          />
        </AlertProvider>
      </ToastProvider>
    </Provider>,
  );
const press = async (text: string) => fireEvent.click(await screen.findByText(text));
const options = () => screen.getAllByRole('menuitem').map(({ textContent }) => textContent);

test('one’s own company opens at once, another one asks what to do', async () => {
  open();
  await press('Own');
  expect(changeCompany).toHaveBeenLastCalledWith(own);
  await press('Other');
  expect(options()).toEqual(['Enter company', 'Leave company']);
  await press('Enter company');
  await vi.waitFor(() => expect(changeCompany).toHaveBeenLastCalledWith(other));
});

// A question that follows another shows its text before it takes an answer.
const answer = async (question: string, name: string) => {
  await screen.findByText(question);
  await vi.waitFor(() => expect(fireEvent.click(screen.getByRole('button', { name }))).toBe(true));
};
const leave = async () => {
  // A failure is told just before the option can be pressed again.
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Leave company', busy: false }));
  await answer(t('company:confirm_leave'), 'Yes');
  await answer('Leaving Company', 'Leave company');
};

test('leaving takes two answers, and after a failure the sheet is still there', async () => {
  vi.mocked(leaveCompany)
    .mockRejectedValueOnce(new Error('timeout'))
    .mockRejectedValueOnce({ message: 'Refused.', details: { code: 'clock-running' } });
  open();
  await press('Active');
  expect(options()).toEqual(['Leave company']);
  await leave();
  await screen.findByText('There was a server error. Please try again.');
  await leave();
  await screen.findByText(/^Clock out first/);
  await leave();
  await waitForElementToBeRemoved(() => screen.queryByRole('menuitem'));
  expect(vi.mocked(leaveCompany).mock.calls).toEqual([
    ['c', 'zoe'],
    ['c', 'zoe'],
    ['c', 'zoe'],
  ]);
});

test('a late answer about one company leaves the sheet of another open', async () => {
  let finish = () => {};
  vi.mocked(leaveCompany).mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  open();
  await press('Active');
  await leave();
  fireEvent.keyDown(document, { key: 'Escape' });
  await waitForElementToBeRemoved(() => screen.queryByRole('menuitem'));
  await press('Other');
  await act(async () => finish());
  // A sheet that closes takes a moment to go.
  await pause(500);
  expect(options()).toEqual(['Enter company', 'Leave company']);
});
