import { screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import type { Company } from '@/domain/records/company';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { DeleteAccountScreen } from './DeleteAccountScreen';

vi.mock('@/services/firebase/auth', () => ({ authentication: () => ({ authStateReady: async () => {} }) }));

const own: Company = { pin: 'ann', owner: 'ann', name: 'Acme' };
const other: Company = { pin: 'bob', owner: 'bob', name: 'Roofs' };

test.each([
  ['an owner who works elsewhere', { own, other }, /also delete your company/],
  ['an employee', { other }, /no longer have access to this company/],
])('%s is told what goes with the account', (_who, companies, text) => {
  const { dispatch, ...store } = createStore();
  dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: 'ann', email: null, emailVerified: true } });
  dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: other });
  renderInScreen(
    <Provider store={{ dispatch, ...store }}>
      <DeleteAccountScreen />
    </Provider>,
  );
  screen.getByText(text);
});
