import { Platform } from 'react-native';
import { dismissNotificationAsync, getPresentedNotificationsAsync, setBadgeCountAsync } from 'expo-notifications';
import { clearChatNotifications } from './delivered';

jest.mock('expo-notifications', () => ({
  dismissNotificationAsync: jest.fn(),
  getPresentedNotificationsAsync: jest.fn(),
  setBadgeCountAsync: jest.fn(),
}));

test("reading one company's team chat leaves the notices of the other company's", async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  const inTray = (companyPin: string) => {
    const payload = { type: 'announcement_added', companyPin, chatId: 'team_chat' };
    return { request: { identifier: companyPin, content: {}, trigger: { type: 'push', payload } } } as never;
  };
  jest.mocked(getPresentedNotificationsAsync).mockResolvedValue([inTray('A'), inTray('B')]);
  await clearChatNotifications({ companyPin: 'A', chatId: 'team_chat' });
  expect(jest.mocked(dismissNotificationAsync).mock.calls).toEqual([['A']]);
  expect(setBadgeCountAsync).not.toHaveBeenCalled();
});
