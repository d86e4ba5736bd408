import { screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import type { Company } from '@/domain/records/company';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { ProfileFields } from './ProfileFields';

test.each<[string, boolean, Partial<Company>]>([
  ['a member', false, { adminIds: [] }],
  ['an admin without access to wages', false, { employeeAccess: { wages: false } }],
  ['an admin with access to wages', true, {}],
])('%s sees the hours by which leave is paid; may change them: %s', (_, isEditable, company) => {
  const form = {
    name: 'Ann',
    wage: '',
    roleId: null,
    regularWorkDay: '7',
    color: '',
    isAdmin: false,
    seesWages: false,
  };
  renderInScreen(
    <Provider store={createStore(seenBy('ann', company))}>
      <ProfileFields form={form} onChange={vi.fn()} nameError={false} />
    </Provider>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Regular work day hours' });
  expect([field.value, !field.readOnly]).toEqual(['7', isEditable]);
});
