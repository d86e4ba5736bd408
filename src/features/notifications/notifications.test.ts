import { signInWithEmailAndPassword, signOut } from 'firebase/auth';
import { goOffline, goOnline } from 'firebase/database';
import { vi } from 'vitest';
import type { Notification } from '@/domain/records/notification';
import { deAuth } from '@/features/account';
import { changePassword } from '@/features/account/operations/passwords';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { authentication } from '@/services/firebase/auth';
import { database } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import {
  clearAllNotifications,
  clearNotification,
  getPushSettings,
  listenToNotifications,
  listenToUnreadNotifications,
  markAllNotificationsRead,
  markNotificationsRead,
  registerToken,
  updatePushSettings,
} from '.';
import { keepRegistered, voidLeftToken } from './operations/deviceTokens';

const device = vi.hoisted(() => new Map<string, string>());
vi.mock('@react-native-async-storage/async-storage', () => ({
  default: {
    getItem: async (key: string) => device.get(key) ?? null,
    setItem: async (key: string, value: string) => void device.set(key, value),
    removeItem: async (key: string) => void device.delete(key),
  },
}));
const deleteToken = vi.hoisted(() => vi.fn(async () => {}));
vi.mock('@/services/device/pushService', () => ({ loadPushService: async () => ({ deleteToken }) }));

const server = await startTestServer();
afterAll(server.stop);
setServer(server);
const admin = await import('../../../backend/functions/shared/firebase');

const store = createStore();
const { dispatch, getState } = store;
const unread = () => getState().notifications.unread.map(({ id }) => id);
const stored = async (id: string) => (await admin.firestore.doc(`Notifications/${id}`).get()).data();
let ann = '';

beforeAll(async () => {
  ann = (await enterOwnCompany(store)).owner;
});

async function send(id: string, timestamp: number, userIds: string[], changes: Partial<Notification> = {}) {
  const unreadUsers = Object.fromEntries(userIds.map((userId) => [userId, true]));
  const notice = { id, company: ann, title: id, body: '', timestamp, userIds, unreadUsers, data: {}, ...changes };
  await admin.firestore.doc(`Notifications/${id}`).set(notice);
}

test('notices are read and cleared for oneself, and the badge follows', async () => {
  await send('both', 3, [ann, 'eve']);
  await send('own', 2, [ann]);
  await send('another', 1, [ann]);
  await send('elsewhere', 4, [ann], { company: 'other' });
  // Older versions cleared it and left the mark.
  await send('cleared', 5, ['eve'], { unreadUsers: { [ann]: true } });
  const listed = vi.fn();
  const stops = [
    dispatch(listenToUnreadNotifications()),
    listenToNotifications(ann, ann, 2, (notices) => listed(notices.map(({ id }) => id))),
  ];
  await soon(() => expect(unread().sort()).toEqual(['another', 'both', 'own']));
  await soon(() => expect(listed).toHaveBeenLastCalledWith(['both', 'own']));

  await markNotificationsRead(['own'], ann);
  await clearNotification('both', ann);
  await soon(() => expect(unread()).toEqual(['another']));
  await soon(() => expect(listed).toHaveBeenLastCalledWith(['own', 'another']));
  expect(await stored('both')).toMatchObject({ userIds: ['eve'], unreadUsers: { eve: true } });
  for (const stop of stops) stop();
});

test('more notices than one batch takes are read and cleared', async () => {
  const writer = admin.firestore.bulkWriter();
  for (let index = 0; index < 501; index++) {
    const userIds = index % 2 ? [ann] : [ann, 'eve'];
    const unreadUsers = { [ann]: true };
    const notice = { company: ann, timestamp: index, userIds, unreadUsers, data: {} };
    void writer.set(admin.firestore.doc(`Notifications/many-${index}`), { id: `many-${index}`, ...notice });
  }
  await writer.close();
  const stop = dispatch(listenToUnreadNotifications());
  await soon(() => expect(unread().length).toBeGreaterThanOrEqual(501));
  await markAllNotificationsRead(ann, ann);
  await soon(() => expect(unread()).toEqual([]));
  await clearAllNotifications(ann, ann);
  expect(await stored('many-1')).toBeUndefined();
  expect(await stored('many-2')).toMatchObject({ userIds: ['eve'] });
  stop();
});

test('switching a push leaves those of others alone, also when nobody has switched one yet', async () => {
  await dispatch(getPushSettings());
  expect(getState().pushSettings.loaded).toBe(true);
  await dispatch(updatePushSettings({ notes: true, clockIn: true }));
  const settings = admin.firestore.doc(`PushSettings/${ann}`);
  await settings.update({ notes: [ann, 'eve'] });
  await dispatch(updatePushSettings({ notes: false }));
  expect((await settings.get()).data()).toEqual({ notes: ['eve'], clockIn: [ann] });
  await dispatch(getPushSettings());
  expect(getState().pushSettings).toEqual({
    data: { notes: false, taskCompleted: false, workDaySubmit: false, clockIn: true },
    loaded: true,
    loading: false,
    error: null,
  });

  // One that is switched while they are being read.
  const reading = dispatch(getPushSettings());
  dispatch({ type: ActionTypes.UPDATE_PUSH_SETTINGS_SUCCESS, pushSettings: { clockIn: false } });
  await reading;
  expect(getState().pushSettings.data.clockIn).toBe(false);
});

test('a device gets pushes from the registration to the sign-out', async () => {
  const tokens = async () => (await admin.database.ref(`DeviceTokens/${ann}`).get()).val();
  await admin.database.ref(`DeviceTokens/${ann}/phone`).set('other');
  await dispatch(registerToken('token'));
  // Nothing is registered while the app is viewed as somebody else.
  dispatch({ type: 'VIEW_AS_COMPANY', companyOwner: 'somebody' });
  await dispatch(registerToken('while viewing'));
  expect(await tokens()).toEqual({ phone: 'other', web: 'token' });
  await deAuth();
  expect(await tokens()).toEqual({ phone: 'other' });
  await voidLeftToken();
  expect(deleteToken).not.toHaveBeenCalled();

  // A sign-out without a connection leaves it on the server.
  await signInWithEmailAndPassword(authentication(), 'ann@people.test', 'correct horse');
  dispatch({ type: 'VIEW_AS_COMPANY_RESTORE_USER' });
  await dispatch(registerToken('next token'));
  goOffline(database());
  await deAuth();
  goOnline(database());
  expect(await tokens()).toEqual({ phone: 'other', web: 'next token' });
  deleteToken.mockRejectedValueOnce(new Error('no line'));
  await expect(voidLeftToken()).rejects.toThrow('no line');
  await voidLeftToken();
  await voidLeftToken();
  expect(deleteToken).toHaveBeenCalledTimes(2);
});

test('a new password ends the pushes to all devices but the one that has set it', async () => {
  const tokens = async () => (await admin.database.ref(`DeviceTokens/${ann}`).get()).val();
  const [address, old] = ['ann@people.test', 'correct horse'];
  await signInWithEmailAndPassword(authentication(), address, old);
  const stop = dispatch(keepRegistered('own'));
  await soon(async () => expect(await tokens()).toEqual({ phone: 'other', web: 'own' }));
  await changePassword(old, 'battery staple');
  await soon(async () => expect(await tokens()).toEqual({ web: 'own' }));
  stop();

  // From elsewhere, where nobody can tell this device.
  await admin.accounts.updateUser(ann, { password: old });
  expect(await tokens()).toBeNull();
  await signOut(authentication());
  deleteToken.mockClear();
  await voidLeftToken();
  expect(deleteToken).toHaveBeenCalledTimes(1);
});
