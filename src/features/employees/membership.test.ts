import { get, goOffline, goOnline, increment, ref, update } from 'firebase/database';
import { doc, setDoc } from 'firebase/firestore';
import { httpsCallable } from 'firebase/functions';
import { onTestFinished, vi } from 'vitest';
import { addDays, HOUR_MS, toDay } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { Holiday } from '@/domain/records/holiday';
import {
  acceptCompanyEmailInvite,
  addCompany,
  cancelCompanyEmailInvite,
  createCompanyInviteLink,
  deleteCompanyInviteLink,
  inviteCompanyEmails,
  leaveCompany,
  listenCompany,
  listenToCompanyAccess,
  listenToCompanyInvites,
  listenToPendingEmailInvites,
  setGpsSetting,
  signUp,
  updateCompany,
} from '@/features/account';
import { joinCompanyOf } from '@/features/testCompany';
import { database, isConnected, readValue } from '@/services/firebase/database';
import { firestore } from '@/services/firebase/firestore';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import type { Client } from '../../../backend/embeddedFirebase/suite/types';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { activateEmployee, deleteEmployee, editEmployee, layoffEmployee, listenEmployees } from '.';
import { addRole, deleteRole } from './operations/roles';
import { getOwed, hasWorked } from './operations/owed';

vi.mock('firebase/database', { spy: true });

// One person uses the app, the others the plain SDK.
const server = await startTestServer();
afterAll(server.stop);
setServer(server);

const store = createStore();
const { dispatch } = store;
const state = () => store.getState();
const soon = (check: () => void) => vi.waitFor(check, { timeout: 5000, interval: 20 });
const read = async ({ database }: Client, path: string) => (await get(ref(database, path))).val();

function enter(company: Company) {
  dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: company.pin, company });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  dispatch(listenCompany(company.pin));
  dispatch(listenEmployees());
}

/** Somebody new joins the company that is open in the app. */
async function join(name: string): Promise<Client> {
  const link = await dispatch(createCompanyInviteLink(state().company.data.pin));
  const person = await server.connect();
  await httpsCallable(person.functions, 'acceptCompanyInviteLink')({ linkId: link.uid, name });
  await soon(() => expect(state().employees.data).toMatchObject({ [person.uid]: { name } }));
  return person;
}

beforeAll(async () => {
  await dispatch(signUp('ann@people.test', 'correct horse'));
  const pin = state().activeUser.data.id ?? '';
  const company: Company = { pin, owner: pin, name: 'Acme', ownerWage: '50', locationEnabled: false };
  await dispatch(addCompany(company));
  dispatch(listenToCompanyAccess());
  enter(company);
  await soon(() => expect(state().company.data).toMatchObject({ ownerWage: '50', currencyCode: 'USD' }));
});

test('settings change beside those that others change', async () => {
  const { pin } = state().company.data;
  const bob = await join('Bob');
  await dispatch(editEmployee({ id: bob.uid, name: 'Bob', isAdmin: true }, { id: bob.uid, name: 'Bob' }));

  await Promise.all([
    update(ref(bob.database, `Companies/${pin}`), { jobRequired: true }),
    dispatch(updateCompany({ name: 'Acme & Co', ownerWage: '55' })),
    dispatch(setGpsSetting(true)),
  ]);
  expect(await read(bob, `Companies/${pin}`)).toMatchObject({
    name: 'Acme & Co',
    jobRequired: true,
    locationEnabled: true,
  });
  expect(await read(bob, `Wages/${pin}/${pin}`)).toBe('55');

  const shown = state().company.data;
  await update(ref(bob.database, `Companies/${pin}/employeeAccess`), { invoices: 'edit' });
  // On a slow line the app still has the company as it was.
  dispatch({ type: ActionTypes.COMPANY_REQUEST_SUCCESS, company: shown });
  await dispatch(updateCompany({ employeeAccess: (now) => ({ ...now.employeeAccess, clients: 'edit' }) }));
  expect(await read(bob, `Companies/${pin}/employeeAccess`)).toEqual({ invoices: 'edit', clients: 'edit' });
});

test('a role is renamed, and does not come back once somebody has deleted it', async () => {
  const role = { id: 'roofer', title: 'Roofer' };
  const path = `Roles/${state().company.data.pin}/roofer`;
  await dispatch(addRole(role));
  await dispatch(addRole({ ...role, title: 'Slater' }, role));
  expect([await readValue(path), state().roles.data?.roofer]).toEqual(Array(2).fill({ ...role, title: 'Slater' }));
  await dispatch(deleteRole('roofer'));
  await expect(dispatch(addRole({ ...role, title: 'Thatcher' }, role))).rejects.toThrow('role-not-found');
  expect(await readValue(path)).toBeNull();
});

test('a form that was opened earlier brings back neither the old wage nor a withdrawn right', async () => {
  const { pin } = state().company.data;
  const eve = await join('Eve');
  const opened = { id: eve.uid, name: 'Eve', wage: '20', isAdmin: true };
  await dispatch(editEmployee(opened, { id: eve.uid, name: 'Eve' }));
  await dispatch(editEmployee({ ...opened, wage: '25', isAdmin: false }, opened));

  await dispatch(editEmployee({ ...opened, name: 'Eva' }, opened));
  expect(await read(eve, `Wages/${pin}/${eve.uid}`)).toBe('25');
  expect(await read(eve, `CompaniesUsers/${pin}/${eve.uid}`)).toMatchObject({ name: 'Eva', isAdmin: false });
});

test('without a connection a switch fails at once, and is not saved later', async () => {
  const { pin, locationEnabled } = state().company.data;
  goOffline(database());
  await expect(dispatch(setGpsSetting(!locationEnabled))).rejects.toThrow('offline');
  goOnline(database());
  expect(state().company).toMatchObject({ gpsError: 'error', data: { locationEnabled } });
  await soon(() => dispatch(updateCompany({ jobRequired: false })));
  expect(await readValue(`Companies/${pin}/locationEnabled`)).toBe(locationEnabled);
});

test('a member is edited, made an admin, laid off and hired back', async () => {
  const { pin } = state().company.data;
  const cy = await join('Cy');
  const shown = { id: cy.uid, name: 'Cy', wage: '20', roleId: 'painter', isAdmin: true };

  // The form was opened before the member changed their name.
  await update(ref(cy.database, `CompaniesUsers/${pin}/${cy.uid}`), { color: '#3A2460' });
  await dispatch(editEmployee(shown, { id: cy.uid, name: 'Cy' }));
  const { wage: _, ...fields } = shown;
  expect(await read(cy, `CompaniesUsers/${pin}/${cy.uid}`)).toEqual({ ...fields, email: cy.email, color: '#3A2460' });
  expect(await read(cy, `Companies/${pin}/adminIds`)).toContain(cy.uid);
  await soon(() => expect(state().employees.data[cy.uid]).toMatchObject({ ...shown, color: '#3A2460' }));

  // The form still has the record from before that change.
  await dispatch(layoffEmployee(shown));
  expect(state().employees.data[cy.uid]).toMatchObject({ deleted: true, wage: '20', color: '#3A2460' });
  await soon(() => expect(state().company.data.adminIds).not.toContain(cy.uid));
  await expect(read(cy, `Companies/${pin}`)).rejects.toThrow();

  await dispatch(activateEmployee({ ...shown, deleted: true }));
  await soon(() => expect(state().company.data.adminIds).toContain(cy.uid));
  expect(state().employees.data[cy.uid]).toMatchObject({ color: '#3A2460' });
  expect(state().employees.data[cy.uid]).not.toHaveProperty('deleted');
});

test('a late confirmation deletes nobody who was hired back, and hires nobody who was deleted', async () => {
  const fay = { id: (await join('Fay')).uid, name: 'Fay' };
  await expect(dispatch(deleteEmployee(fay.id))).rejects.toThrow('not-laid-off');

  await dispatch(layoffEmployee(fay));
  await dispatch(deleteEmployee(fay.id));
  await soon(() => expect(state().employees.data).not.toHaveProperty(fay.id));
  await expect(dispatch(activateEmployee({ ...fay, deleted: true }))).rejects.toThrow('employee-not-found');
  expect(state().employees.data).not.toHaveProperty(fay.id);
});

test.each([
  ['laid off', 'hires them back', layoffEmployee, { deleted: null }],
  ['laid off', 'deletes them', layoffEmployee, null],
  ['hired back', 'lays them off', activateEmployee, { deleted: true }],
  ['hired back', 'deletes them', activateEmployee, null],
])(
  'somebody who is %s is shown as stored when the answer is lost and a colleague %s',
  async (_, _what, press, left) => {
    const { pin } = state().company.data;
    const { uid } = await join('Hal');
    const path = `CompaniesUsers/${pin}/${uid}`;
    const { update: send } = await vi.importActual<typeof import('firebase/database')>('firebase/database');
    const expectLeft = () => {
      const shown = state().employees.data[uid];
      expect(shown && { deleted: shown.deleted ?? null }).toEqual(left ?? undefined);
    };
    vi.mocked(update).mockImplementationOnce(async (...write) => {
      await send(...write);
      const count = { [`Turns/${pin}/${uid}/count`]: increment(1) };
      await send(ref(database()), { ...count, [`${path}/deleted`]: left ? left.deleted : true });
      if (!left) await send(ref(database()), { [path]: null });
      await soon(expectLeft);
      // The SDK has sent the write once more.
      throw Object.assign(new Error('refused'), { code: 'PERMISSION_DENIED' });
    });
    await dispatch(press({ id: uid, name: 'Hal' }));
    expectLeft();
  },
);

test('what is still unpaid is known before somebody is deleted', async () => {
  const { pin } = state().company.data;
  const gil = await join('Gil');
  const { uid } = gil;
  expect(await dispatch(hasWorked(uid))).toBe(false);
  const file = (id: string, paid: string | null) => {
    const workDay = { id, employeeID: uid, queryDate: toDay(), date: toDay(), duration: 3 * HOUR_MS, paid };
    return {
      [`WorkDaysMaster/${pin}/${id}`]: workDay,
      [`WorkDays/${pin}/${uid}/${id}`]: { queryDate: toDay(), updatedAt: 1 },
    };
  };
  await update(ref(database()), { ...file('due', null), ...file('settled', toDay()) });
  await dispatch(layoffEmployee({ id: uid, name: 'Gil' }));
  await server.idle();
  expect(await dispatch(getOwed(uid))).toEqual({ duration: 3 * HOUR_MS, hasHolidayPay: false });
  expect(await dispatch(hasWorked(uid))).toBe(true);

  const date = addDays(toDay(), 10);
  const statPay = [{ employeeId: uid, flatAmount: '50' }];
  const holiday: Holiday = { date, title: 'Day off', percentIncrease: 1, statPay };
  await setDoc(doc(firestore(), `CompanyHolidays/${pin}/Holidays/${date}`), holiday);
  await server.idle();
  expect(await dispatch(getOwed(uid))).toEqual({ duration: 3 * HOUR_MS, hasHolidayPay: true });
});

test('deactivating a link that is gone already shows the present one, and a failure keeps the link', async () => {
  const { pin } = state().company.data;
  const { uid } = await dispatch(createCompanyInviteLink(pin));
  await dispatch(deleteCompanyInviteLink(uid));
  const present = await dispatch(createCompanyInviteLink(pin));
  await dispatch(deleteCompanyInviteLink(uid));
  expect(state().companyInvites.inviteLink).toEqual(present);

  goOffline(database());
  await expect(dispatch(deleteCompanyInviteLink(present.uid))).rejects.toThrow('offline');
  goOnline(database());
  expect(state().companyInvites.inviteLink).toEqual(present);
  await soon(async () => expect(await isConnected()).toBe(true));
});

test('invitations go out to new addresses and lead into the company', async () => {
  const { pin } = state().company.data;
  const dan = await join('Dan');
  const addresses = ['New@people.test', 'new@people.test', dan.email, 'ann@people.test'];
  const { emailsAdded, emailsNotAdded } = await dispatch(inviteCompanyEmails(pin, addresses));
  expect([emailsAdded, emailsNotAdded]).toEqual([['new@people.test'], [dan.email, 'ann@people.test']]);
  await dispatch(inviteCompanyEmails(pin, ['other@people.test']));
  await dispatch(inviteCompanyEmails(pin, []));
  const pending = vi.fn();
  const stop = listenToPendingEmailInvites(pin, pending);
  await soon(() => expect(pending).toHaveBeenLastCalledWith({ emails: ['new@people.test', 'other@people.test'] }));
  await cancelCompanyEmailInvite(pin, 'new@people.test');
  await soon(() => expect(pending).toHaveBeenLastCalledWith({ emails: ['other@people.test'] }));
  stop();
});

test('what is done counts as done, also when its answer is lost, and what was refused does not', async () => {
  const bob = await server.connect();
  const { pin } = await joinCompanyOf(bob);
  const { pin: own } = state().company.data;
  await dispatch(inviteCompanyEmails(own, ['lost@people.test']));
  const stored = (await import('../../../backend/functions/shared/firebase')).database;
  const timer = stored.ref(`WorkDayTimers/${pin}/${own}`);
  await timer.set({ id: 'running' });
  await expect(leaveCompany(pin, own)).rejects.toThrow('clock-running');
  await timer.remove();

  const realFetch = fetch;
  vi.stubGlobal('fetch', async (url: string, request: RequestInit) => {
    await realFetch(url, request);
    throw new TypeError('Failed to fetch');
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  await leaveCompany(pin, own);
  await cancelCompanyEmailInvite(own, 'lost@people.test');
});

test('a member sees what they may see, until they are laid off', async () => {
  const own = state().company.data.pin;
  const eve = await server.connect();
  const pin = eve.uid;
  const roofs: Company = { pin, owner: pin, name: 'Roofs', ownerWage: '60', locationEnabled: false };
  await httpsCallable(eve.functions, 'addCompany')(roofs);
  const stop = dispatch(listenToCompanyInvites());
  await setDoc(doc(eve.firestore, 'CompanyEmailInvites', pin), { emails: ['ann@people.test'] });
  await soon(() => expect(state().companyInvites.companyInvites).toEqual([{ pin, name: 'Roofs', logo: null }]));
  stop();
  await (await import('../../../backend/functions/shared/firebase')).accounts.updateUser(own, { emailVerified: true });
  const company = await dispatch(acceptCompanyEmailInvite({ companyPin: pin, name: 'Ann' }));
  expect(state().companyInvites.companyInvites).toEqual([]);
  const change = (changes: object) => update(ref(eve.database), changes);
  await change({ [`Wages/${pin}/${own}`]: '20' });
  enter(company);
  await soon(() => expect(state().activeUser.data).toMatchObject({ name: 'Ann', wage: '20' }));
  expect(state().company.data).not.toHaveProperty('ownerWage');

  await expect(dispatch(setGpsSetting(true))).rejects.toThrow(/permission/i);
  expect(state().company).toMatchObject({ gpsError: 'error', data: { locationEnabled: false } });

  await change({ [`CompaniesUsers/${pin}/${own}/isAdmin`]: true });
  await soon(() => expect(state().company.data.ownerWage).toBe('60'));
  await change({ [`CompaniesUsers/${pin}/${own}/access`]: { wages: false } });
  await soon(() => expect(state().company.data).not.toHaveProperty('ownerWage'));
  expect(state().activeUser.data.wage).toBe('20');

  // Somebody else's company in the list cannot be read.
  await (await import('../../../backend/functions/shared/firebase')).database.ref().update({
    'Companies/closed': { pin: 'closed', owner: 'zed', name: 'Closed' },
    [`UsersCompanies/${own}/pins/closed`]: true,
  });
  await soon(() => expect(state().usersCompanies.error).toBeTruthy());
  expect(Object.keys(state().usersCompanies.data).sort()).toEqual([own, pin].sort());
  expect(state().usersCompanies.activeCompanyPin).toBe(pin);

  await change({ [`CompaniesUsers/${pin}/${own}/deleted`]: true });
  await soon(() => expect(state().usersCompanies.activeCompanyPin).toBeNull());
  expect(Object.keys(state().usersCompanies.data)).toEqual([own]);
});
