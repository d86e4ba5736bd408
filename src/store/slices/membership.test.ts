/*
 * Runs sequences of actions through the real store to check how the signed-in user, the company,
 * the members, the roles and the invitations fit together. Most tests call `run`, often twice: the
 * state from the first call is the start of the second, so that the effect of the later actions
 * stands out. Much of it concerns a developer who views the app as somebody else and has to get
 * back to their own account.
 */
import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { Employee, Role } from '@/domain/records/people';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { createStore } from '../createStore';
import { selectStored } from '../persistence/slices';
import type { RootState } from '../rootReducer';
import { activeUserTransform } from './activeUser';

const account = { id: 'ann', email: 'ann@example.com', emailVerified: false };
const company: Company = { ...NO_COMPANY, pin: 'c', owner: 'olga', name: 'Roofs', displayName: 'Olga' };
/**
 * The address differs from the one in `account`, so a test can tell which of the two wins.
 */
const ann: Employee = { id: 'ann', name: 'Ann', wage: '20', email: 'old@example.com' };
const joe: Employee = { id: 'joe', name: 'Joe' };

const signIn: AppAction = { type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: account };
/**
 * Makes a new object on each call, so that a repeated delivery is equal but not identical.
 */
const companyLoaded = (change?: Partial<Company>): AppAction => ({
  type: ActionTypes.COMPANY_REQUEST_SUCCESS,
  company: { ...company, ...change },
});
/**
 * The records are copied for the same reason: with shared objects, an identity check would prove
 * nothing.
 */
const employeesLoaded = (): AppAction => ({
  type: ActionTypes.EMPLOYEE_REQUEST_SUCCESS,
  employees: { ann: { ...ann }, joe: { ...joe } },
});

/**
 * Without `state` the store starts from its initial state; with it, from where an earlier run
 * ended.
 */
function run(actions: AppAction[], state?: RootState): RootState {
  const store = createStore(state);
  actions.forEach(store.dispatch);
  return store.getState();
}

test('a member is their own record with the address they signed in with, an owner a name', () => {
  const member = run([signIn, companyLoaded(), employeesLoaded()]).activeUser.data;
  // The account is spread last: name and wage come from the member's record, the e-mail from the
  // sign-in.
  expect(member).toEqual({ ...ann, ...account });
  // The members arrive before the company here, the other way round from above. Ann is among them,
  // yet as the owner she gets no wage, only the company's `displayName` as her name.
  const owner = run([signIn, employeesLoaded(), companyLoaded({ owner: 'ann', displayName: 'Anna' })]).activeUser.data;
  expect(owner).toEqual({ ...account, name: 'Anna' });
});

test('a delivery that repeats what is known changes no record', () => {
  const listed: AppAction = { type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: 'c', company };
  const before = run([signIn, listed, companyLoaded(), employeesLoaded()]);
  const after = run([signIn, companyLoaded(), employeesLoaded()], before);
  // `toBe` compares identity; `toEqual` would pass even if every delivery made new objects.
  for (const name of ['activeUser', 'company', 'employees', 'usersCompanies'] as const)
    expect(after[name].data).toBe(before[name].data);
});

test('a verified address shows at once', () => {
  const { activeUser } = run([signIn, { type: ActionTypes.EMIT_EVENT, event: 'EMAIL_VERIFICATION_SUCCESS' }]);
  expect(activeUser.data.emailVerified).toBe(true);
});

test('a developer sees the app as a member, over a new report, and comes back', () => {
  // The second sign-in report and the list of members both arrive during the view, and neither may
  // put the developer's own data back on screen.
  const viewing = run([signIn, { type: ActionTypes.VIEW_AS_USER, user: joe }, signIn, employeesLoaded()]);
  expect(viewing.activeUser).toMatchObject({ data: { id: 'joe', name: 'Joe' }, isViewingAsUserId: 'joe' });
  const back = run([{ type: ActionTypes.VIEW_AS_RESTORE_USER }], viewing).activeUser;
  expect(back).toMatchObject({ data: account, isViewingAsUserId: null, viewAsRestoreUser: null });
  // Signing out in the middle of a view remembers `ann`, who signed in, and not `joe`, who was
  // shown.
  const signedOut = run([{ type: ActionTypes.FIREBASE_AUTH_INACTIVE }], viewing).activeUser;
  expect(signedOut).toMatchObject({ data: { id: null }, firebaseAuth: 'INACTIVE', lastLoggedInUserId: 'ann' });
});

test('a developer sees a company as its owner and comes back', () => {
  const viewing = run([signIn, { type: ActionTypes.VIEW_AS_COMPANY, companyOwner: 'olga' }, signIn]);
  // Only the id becomes the owner's; the address is still the developer's.
  expect(viewing.activeUser).toMatchObject({ data: { ...account, id: 'olga' }, isViewingCompany: true });
  expect(viewing.company.isViewingAsCompanyOwner).toBe('olga');
  const back = run([{ type: ActionTypes.VIEW_AS_COMPANY_RESTORE_USER }], viewing);
  // Two slices answer the same action, so both are checked: the user comes back and the company
  // forgets its owner.
  expect(back.activeUser).toMatchObject({ data: account, isViewingCompany: false });
  expect(back.company.isViewingAsCompanyOwner).toBeNull();
});

const asJoe = { type: ActionTypes.VIEW_AS_USER, user: joe } as const;
const asOwner = (companyOwner: string) => ({ type: ActionTypes.VIEW_AS_COMPANY, companyOwner }) as const;
const fromMember = { type: ActionTypes.VIEW_AS_RESTORE_USER } as const;
const fromCompany = { type: ActionTypes.VIEW_AS_COMPANY_RESTORE_USER } as const;

// Views can follow one another without a return between them. A second view must not take the
// first viewed person for the one to return to, and either way back must end both kinds of view. A
// repeated return must do no harm.
test.each([
  ['two companies', [asOwner('olga'), asOwner('otto'), fromCompany]],
  ['two members', [asJoe, asJoe, fromMember]],
  ['a member, then a company', [asJoe, asOwner('olga'), fromCompany]],
  ['a company and its member, by the strip', [asOwner('olga'), asJoe, fromMember]],
  ['a company and its member, by the bar', [asOwner('olga'), asJoe, fromCompany]],
  ['a company, with a double tap', [asOwner('olga'), fromCompany, fromCompany]],
])('the way back from %s ends at the developer', (_, actions) => {
  const { activeUser, company } = run([signIn, ...actions]);
  expect(activeUser).toMatchObject({ data: account, isViewingAsUserId: null, isViewingCompany: false });
  expect(company.isViewingAsCompanyOwner).toBeNull();
});

test('news of the developer’s own account do not end a view halfway', () => {
  const update = { ...account, email: 'new@people.test' };
  const viewing = run([signIn, asOwner('olga'), { type: ActionTypes.UPDATE_ACTIVE_USER, update }]);
  // The update is for `ann`, so it must not replace the id on show.
  expect(viewing.activeUser.data.id).toBe('olga');
  // It is not lost either: the new address appears once the view ends.
  expect(run([fromCompany], viewing).activeUser.data).toMatchObject(update);
});

test('the list of all companies is never stored, and ends with the sign-in', () => {
  // Signing in first and loading the list makes sure there is something that could be stored.
  const loaded = run([signIn, { type: ActionTypes.ANALYTICS_REQUEST_SUCCESS, analytics: [{ pin: 'p', owner: 'p' }] }]);
  expect(selectStored(loaded).has('analytics')).toBe(false);
  expect(run([{ type: ActionTypes.FIREBASE_AUTH_INACTIVE }], loaded).analytics.data).toBeNull();
});

test('a sign-in cut short by the end of the app does not go on', () => {
  const { activeUser } = run([signIn, { type: ActionTypes.LOGIN_REQUEST }]);
  // Saving and loading stands for a restart. Everything but the running sign-in has to come
  // through unchanged.
  expect(activeUserTransform.load(activeUserTransform.save(activeUser))).toEqual({
    ...activeUser,
    loginLoading: false,
  });
});

test('a deleted company lets go of the user, a changed one is renewed in the list', () => {
  // The error comes first so that the null expected below shows it was cleared. The last record,
  // with the pin `other`, is not in the user's list and must not be added to it.
  const entered = run([
    { type: ActionTypes.USERS_COMPANIES_ERROR, error: 'offline' },
    { type: ActionTypes.USERS_COMPANIES_LOADING },
    { type: ActionTypes.USERS_COMPANIES_LOADED, companies: { c: company } },
    { type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: 'c' },
    companyLoaded({ name: 'Roofs & more' }),
    companyLoaded({ pin: 'other' }),
  ]);
  expect(entered.usersCompanies).toEqual({
    activeCompanyPin: 'c',
    data: { c: { ...company, name: 'Roofs & more' } },
    loaded: true,
    parting: null,
    error: null,
  });
  expect(run([companyLoaded({ pin: '' })], entered).usersCompanies.activeCompanyPin).toBeNull();
});

// The last column names the field that gets the error and then the one that has to stay null.
test.each([
  ['pending', { pending: true }, undefined, ['cancelInviteError', 'deleteError']],
  ['joined', {}, { ...joe, deleted: true }, ['deleteError', 'cancelInviteError']],
] as const)('laying off a %s member', (_, change, kept, [errorField, otherField]) => {
  const employee = { ...joe, ...change, deleted: true };
  const error = 'offline';
  const failed = run([employeesLoaded(), { type: ActionTypes.EMPLOYEE_DELETE_REQUEST_FAILURE, employee, error }]);
  // A failure leaves `joe` among the members.
  expect(failed.employees).toMatchObject({ [errorField]: error, [otherField]: null, data: { joe } });
  const done = run([{ type: ActionTypes.EMPLOYEE_DELETE_REQUEST_SUCCESS, employee }], failed);
  // A pending member disappears, so only `ann` is left; a joined one stays, marked as deleted.
  expect(done.employees.data).toEqual(kept ? { ann, joe: kept } : { ann });
});

test('a deleted role is no filter any more', () => {
  const role = { id: 'r1', title: 'Painter' };
  // The null delivered first must still leave something a role can be added to. Deleting `r2`,
  // which is not selected, must not touch the filter.
  const selected = run([
    { type: ActionTypes.ROLES_REQUEST_SUCCESS, roles: null },
    { type: ActionTypes.ROLES_ADD_SUCCESS, role },
    { type: ActionTypes.SELECT_ROLE, roleId: 'r1' },
    { type: ActionTypes.ROLES_DELETE_SUCCESS, roleId: 'r2' },
  ]);
  expect(selected.roles).toMatchObject({ data: { r1: role }, selectedRoleId: 'r1' });
  const deleted = run([{ type: ActionTypes.ROLES_DELETE_SUCCESS, roleId: 'r1' }], selected);
  expect(deleted.roles).toMatchObject({ data: {}, selectedRoleId: null });
});

test.each<[string, Record<string, Role> | null, string | null]>([
  ['stays while the role is there', { r1: { id: 'r1', title: 'Painter' } }, 'r1'],
  ['ends when somebody else deletes the role', { r2: { id: 'r2', title: 'Roofer' } }, null],
  ['ends with the last role', null, null],
])('the filter %s', (_, roles, selectedRoleId) => {
  // The role is selected before any roles have arrived, so the delivery alone decides whether the
  // filter stays.
  const state = run([
    { type: ActionTypes.SELECT_ROLE, roleId: 'r1' },
    { type: ActionTypes.ROLES_REQUEST_SUCCESS, roles },
  ]);
  expect(state.roles.selectedRoleId).toBe(selectedRoleId);
});

test('invitations that cannot be read are none', () => {
  const invite = { pin: 'c', name: 'Roofs' };
  // Two invitations arrive and `d` is accepted, which leaves the one from `c`.
  const { companyInvites } = run([
    { type: ActionTypes.COMPANY_INVITES_SUCCESS, companyInvites: [invite, { pin: 'd', name: 'Walls' }] },
    { type: ActionTypes.COMPANY_INVITE_ACCEPTED, companyPin: 'd' },
  ]);
  expect(companyInvites).toMatchObject({ companyInvites: [invite], loaded: true });
  // Parsed from text because the type of the action would not allow an object in place of the
  // list.
  const reply: AppAction = JSON.parse(`{ "type": "${ActionTypes.COMPANY_INVITES_SUCCESS}", "companyInvites": {} }`);
  expect(run([reply]).companyInvites).toMatchObject({ companyInvites: [], loaded: true });
});
