import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { inviteCompanyEmails } from '@/features/account';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { EmailInvite } from './EmailInvite';

vi.mock('@/features/account', () => ({ inviteCompanyEmails: vi.fn() }));

test.each([
  ['ivy@people.test, max@people.test;zoe@people.test', ['ivy@people.test', 'max@people.test', 'zoe@people.test'], ''],
  ['"Long, Ivy" <ivy@people.test>, Max <max@people.test>', ['ivy@people.test', 'max@people.test'], ''],
  ['ivy@people.test max@people zoe@people.test', ['ivy@people.test', 'zoe@people.test'], 'max@people'],
  ['ivy@people.test', ['ivy@people.test'], 'ivy@people.test'],
])('of the pasted text "%s", %j are invited', async (pasted, emails, left) => {
  vi.mocked(inviteCompanyEmails).mockReturnValue(async () => ({ emailsAdded: emails, emailsNotAdded: [] }));
  renderInScreen(
    <Provider store={createStore(seenBy('olga'))}>
      <EmailInvite onViewPendingEmailInvites={() => {}} />
    </Provider>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox');
  fireEvent.change(field, { target: { value: pasted } });
  expect(field.value).toBe(left);
  expect(screen.queryByText('Email address is badly formatted.') !== null).toBe(left === 'max@people');
  const send = screen.getByRole('button', { name: 'Link Employees' });
  if (emails.length === 1) fireEvent.click(screen.getByText(`Add ${pasted}`));
  await act(async () => fireEvent.click(send));
  expect(vi.mocked(inviteCompanyEmails).mock.lastCall?.[1]).toEqual(emails);
});

test('addresses that are typed one after the other become chips as each is complete', () => {
  renderInScreen(
    <Provider store={createStore(seenBy('olga'))}>
      <EmailInvite onViewPendingEmailInvites={() => {}} />
    </Provider>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox');
  for (const letter of 'ivy@people.com,max@people.com,') {
    fireEvent.change(field, { target: { value: field.value + letter } });
  }
  expect(field.value).toBe('');
  for (const name of ['ivy@people.com', 'max@people.com']) screen.getByRole('button', { name });
});
