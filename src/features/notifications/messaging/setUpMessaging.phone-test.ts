import {
  deleteToken,
  getInitialNotification,
  getMessaging,
  getToken,
  onMessage,
  onNotificationOpenedApp,
} from '@react-native-firebase/messaging';
import { waitFor } from '@testing-library/react-native';
import { AppState, NativeModules } from 'react-native';
import {
  addNotificationResponseReceivedListener,
  clearLastNotificationResponse,
  getLastNotificationResponse,
  getPermissionsAsync,
  requestPermissionsAsync,
  scheduleNotificationAsync,
  setNotificationChannelAsync,
} from 'expo-notifications';
import { PUSH_CHANNEL } from '@/domain/constants';
import { loadPushService } from '@/services/device/pushService';
import { restartApp } from '@/services/device/restart';
import { setUpMessaging } from './setUpMessaging';

jest.mock('expo', () => ({ reloadAppAsync: async () => {} }));

jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  requestPermissionsAsync: jest.fn(async () => ({ granted: true })),
  getPermissionsAsync: jest.fn(),
  setNotificationChannelAsync: jest.fn(async () => null),
  setNotificationHandler() {},
  scheduleNotificationAsync: jest.fn(),
  addNotificationResponseReceivedListener: jest.fn(() => ({ remove() {} })),
  clearLastNotificationResponse: jest.fn(),
  getLastNotificationResponse: jest.fn(),
}));
jest.mock('@react-native-firebase/messaging', () => ({
  getMessaging: jest.fn(),
  deleteToken: jest.fn(),
  getToken: jest.fn(async () => 'token'),
  getInitialNotification: jest.fn(),
  onMessage: jest.fn(() => () => {}),
  onTokenRefresh: () => () => {},
  onNotificationOpenedApp: jest.fn(() => () => {}),
}));

beforeEach(() => {
  jest.clearAllMocks();
  NativeModules.NativeRNFBTurboApp = {};
});
const createHost = () => ({ onToken: jest.fn(), onTap: jest.fn(), getOpenChat: () => undefined });

test('the token is handed over, the launching push opens, and a push delivered twice shows once', async () => {
  const push = { messageId: 'm', notification: { title: 'New note' }, data: { type: 'note_added' }, fcmOptions: {} };
  jest.mocked(getInitialNotification).mockResolvedValue(push);
  const host = createHost();
  const stop = setUpMessaging(host);
  await waitFor(() => expect(host.onToken).toHaveBeenCalledWith('token'));
  expect(host.onTap.mock.calls).toEqual([[{ id: 'm', title: 'New note', message: '', data: push.data }]]);

  const channels = Object.fromEntries(jest.mocked(setNotificationChannelAsync).mock.calls);
  expect(channels[PUSH_CHANNEL]).not.toHaveProperty('sound');

  const receive = jest.mocked(onMessage).mock.calls[0]?.[1];
  for (const messageId of ['a', 'a', 'b']) receive?.({ ...push, messageId });
  const shown = () => jest.mocked(scheduleNotificationAsync).mock.calls.map(([{ identifier }]) => identifier);
  await waitFor(() => expect(shown()).toEqual(['a', 'b']));
  stop();
});

test('pushes come as soon as they are allowed in the settings, where nobody is asked again', async () => {
  const refused = { granted: false } as Awaited<ReturnType<typeof getPermissionsAsync>>;
  jest.mocked(requestPermissionsAsync).mockResolvedValueOnce(refused);
  jest
    .mocked(getPermissionsAsync)
    .mockResolvedValueOnce(refused)
    .mockResolvedValue({ ...refused, granted: true });
  const states = jest.spyOn(AppState, 'addEventListener');
  const host = createHost();
  const stop = setUpMessaging(host);
  await waitFor(() => expect(states).toHaveBeenCalled());
  const comeBack = async () => {
    states.mock.calls[0]?.[1]('active');
    await new Promise(setImmediate);
  };
  await comeBack();
  expect(host.onToken).not.toHaveBeenCalled();
  await comeBack();
  await comeBack();
  await waitFor(() => expect(host.onToken.mock.calls).toEqual([['token']]));
  expect(requestPermissionsAsync).toHaveBeenCalledTimes(1);
  stop();
});

test('a push that was tapped does not open again for whoever signs in next', async () => {
  const push = { messageId: 'm', data: { companyPin: '123456' }, fcmOptions: {} };
  // As the native code keeps it: until somebody asks.
  let launching: typeof push | null = null;
  jest.mocked(getInitialNotification).mockImplementation(async () => {
    const kept = launching;
    launching = null;
    return kept;
  });
  const [first, next] = [createHost(), createHost()];
  const stop = setUpMessaging(first);
  await waitFor(() => expect(first.onToken).toHaveBeenCalled());
  launching = push;
  jest.mocked(onNotificationOpenedApp).mock.lastCall?.[1](push);
  expect(first.onTap).toHaveBeenCalledTimes(1);
  stop();

  const stopNext = setUpMessaging(next);
  await waitFor(() => expect(next.onToken).toHaveBeenCalled());
  expect(next.onTap).not.toHaveBeenCalled();
  stopNext();
});

test('whoever signs in while the token of the last person is being deleted gets the next one', async () => {
  let token = 'old';
  jest.mocked(getToken).mockImplementation(async () => token);
  jest.mocked(deleteToken).mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 50));
    token = 'new';
  });
  const deleted = (await loadPushService())?.deleteToken();
  const host = createHost();
  const stop = setUpMessaging(host);
  await deleted;
  await waitFor(() => expect(host.onToken.mock.calls).toEqual([['new']]));
  stop();
});

test("without Firebase's native code reminders still open, also the one whose tap started the app", async () => {
  const response = (id: string, type = 'date') => {
    const content = { title: null, body: null, data: { type: 'clock_out_reminder' } };
    return { notification: { request: { identifier: id, content, trigger: { type } } } } as never;
  };
  jest.mocked(getLastNotificationResponse).mockReturnValueOnce(response('launch'));
  delete NativeModules.NativeRNFBTurboApp;
  const host = createHost();
  const stop = setUpMessaging(host);
  await waitFor(() => expect(clearLastNotificationResponse).toHaveBeenCalled());
  const tap = jest.mocked(addNotificationResponseReceivedListener).mock.calls[0]?.[0];
  for (const type of ['date', 'push']) tap?.(response(type, type));
  expect(host.onTap.mock.calls.map(([{ id }]) => id)).toEqual(['launch', 'date']);
  await new Promise(setImmediate);
  // Its library ends the app.
  expect(getMessaging).not.toHaveBeenCalled();
  stop();
});

test('after a restart by the app itself, the notices that had opened it do not open again', async () => {
  await restartApp();
  await jest.isolateModulesAsync(async () => {
    const notices: typeof import('expo-notifications') = require('expo-notifications');
    const content = { title: null, body: null, data: { type: 'pay_day' } };
    let launch: unknown = { notification: { request: { identifier: 'reminder', content, trigger: { type: 'date' } } } };
    jest.mocked(notices.getLastNotificationResponse).mockImplementation(() => launch as never);
    jest.mocked(notices.clearLastNotificationResponse).mockImplementation(() => void (launch = undefined));
    const pushes: typeof import('@react-native-firebase/messaging') = require('@react-native-firebase/messaging');
    const push = { messageId: 'm', data: { type: 'note_added' }, fcmOptions: {} };
    jest.mocked(pushes.getInitialNotification).mockResolvedValue(push);

    const restarted: typeof import('./setUpMessaging') = require('./setUpMessaging');
    const host = createHost();
    const stop = restarted.setUpMessaging(host);
    await waitFor(() => expect(host.onToken).toHaveBeenCalled());
    expect(host.onTap).not.toHaveBeenCalled();
    stop();
  });
});
