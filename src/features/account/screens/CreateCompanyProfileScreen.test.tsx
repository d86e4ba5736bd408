import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import { navigationRef } from '@/services/navigation/navigationRef';
import type { Company } from '@/domain/records/company';
import type { StackRoutes } from '@/services/navigation/routes';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { acceptCompanyInviteLink } from '../operations/companyInvites';
import { CreateCompanyProfileScreen } from './CreateCompanyProfileScreen';

vi.mock('../operations/companyInvites', () => ({ acceptCompanyInviteLink: vi.fn() }));
vi.mock('../operations/emailLinks', () => ({ verifyEmail: vi.fn() }));

const Stack = createNativeStackNavigator<StackRoutes>();

function open(params: StackRoutes['create-company-profile']) {
  const store = createStore();
  renderInScreen(
    <Provider store={store}>
      <AlertProvider>
        <NavigationContainer ref={navigationRef}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="manage-companies" component={() => null} />
            <Stack.Screen name="create-company-profile" component={CreateCompanyProfileScreen} />
          </Stack.Navigator>
        </NavigationContainer>
      </AlertProvider>
    </Provider>,
  );
  act(() => navigationRef.navigate('create-company-profile', params));
  return store;
}

/** As functions refuse, whatever the SDK makes of their message. */
const refusal = (code: string) => Object.assign(new Error('Refused.'), { details: { code } });

const submit = (name: string) => {
  fireEvent.change(screen.getByRole('textbox'), { target: { value: name } });
  fireEvent.click(screen.getByText('Create Profile'));
};

test('the name goes along without its outer spaces, and the company is entered', async () => {
  const company = { pin: 'acme', owner: 'ann', name: 'Acme' };
  vi.mocked(acceptCompanyInviteLink).mockResolvedValueOnce(company);
  const store = open({ linkId: 'link', companyPin: 'other' });
  submit('  ');
  fireEvent.click(await screen.findByText('OK'));
  expect(acceptCompanyInviteLink).not.toHaveBeenCalled();

  submit(' Ivy Long ');
  await vi.waitFor(() => expect(store.getState().usersCompanies).toMatchObject({ activeCompanyPin: 'acme' }));
  expect(vi.mocked(acceptCompanyInviteLink).mock.calls).toEqual([[{ linkId: 'link', name: 'Ivy Long' }]]);
});

test.each([
  ['company-not-found', 'Company not found', 'manage-companies'],
  ['link-not-found', 'Invalid link', 'manage-companies'],
  ['link-expired', 'Link expired', 'manage-companies'],
  ['was-dismissed', 'Did not join company', 'manage-companies'],
  ['has-joined-company', 'Did not join company', 'manage-companies'],
  ['email-not-verified', /^You have not joined yet. .*press "Create Profile"/, 'create-company-profile'],
  ['timeout', 'Something went wrong', 'create-company-profile'],
])('the failure "%s" shows "%s" and leads to %s', async (message, title, route) => {
  vi.mocked(acceptCompanyInviteLink).mockRejectedValueOnce(refusal(message));
  open({ linkId: 'link' });
  submit('Ivy');
  await screen.findByText(title);
  fireEvent.click(screen.getByText('OK'));
  expect(navigationRef.getCurrentRoute()?.name).toBe(route);
});

test('whoever joined without an answer enters the company with the next press', async () => {
  vi.mocked(acceptCompanyInviteLink).mockRejectedValueOnce(new Error('timeout'));
  const store = open({ linkId: 'link' });
  const acme = { pin: 'acme', owner: 'ann', name: 'Acme' };
  const own = { pin: 'own', owner: 'ivy', name: 'Own' };
  const list = (companies: Record<string, Company>) =>
    act(() => void store.dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies }));
  list({ own });
  submit('Ivy');
  fireEvent.click(await screen.findByText('OK'));
  list({ own, acme });
  vi.mocked(acceptCompanyInviteLink).mockRejectedValueOnce(refusal('has-joined-company'));
  submit('Ivy');
  await vi.waitFor(() => expect(store.getState().usersCompanies).toMatchObject({ activeCompanyPin: 'acme' }));
});

test('whoever leaves to verify their address need not type their name again', async () => {
  vi.mocked(acceptCompanyInviteLink).mockRejectedValueOnce(refusal('email-not-verified'));
  open({ linkId: 'link' });
  submit('Ivy');
  fireEvent.click(await screen.findByText('OK'));
  act(() => navigationRef.goBack());
  act(() => navigationRef.navigate('create-company-profile', { linkId: 'link' }));
  await screen.findByDisplayValue('Ivy');
});
