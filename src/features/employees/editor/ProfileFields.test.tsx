import { fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import type { Company } from '@/domain/records/company';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { ProfileFields } from './ProfileFields';

const form = { name: 'Ann', wage: '', roleId: null, regularWorkDay: '7', color: '', isAdmin: false, seesWages: false };

test.each<[string, boolean, Partial<Company>]>([
  ['a member', false, { adminIds: [] }],
  ['an admin without access to wages', false, { employeeAccess: { wages: false } }],
  ['an admin with access to wages', true, {}],
])('%s sees the hours by which leave is paid; may change them: %s', (_, isEditable, company) => {
  renderInScreen(
    <Provider store={createStore(seenBy('ann', company))}>
      <ProfileFields form={form} onChange={vi.fn()} nameError={false} />
    </Provider>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Regular work day hours' });
  expect([field.value, !field.readOnly]).toEqual(['7', isEditable]);
});

test('a wage takes its thousands with a point in a currency without decimals', () => {
  const onChange = vi.fn();
  renderInScreen(
    <Provider store={createStore(seenBy('ann', { currencyCode: 'VND' }))}>
      <ProfileFields form={form} onChange={onChange} nameError={false} />
    </Provider>,
  );
  fireEvent.change(screen.getByRole('textbox', { name: /wage/i }), { target: { value: '50.000' } });
  expect(onChange).toHaveBeenCalledWith({ wage: '50000' });
});
