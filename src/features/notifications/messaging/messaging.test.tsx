import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { afterEach, vi } from 'vitest';
import type { Company } from '@/domain/records/company';
import type { PushMessageData } from '@/domain/records/notification';
import { navigationRef, rootNavigation } from '@/services/navigation/navigationRef';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { getActiveCompanyPin, getCompany, getFeatures } from '@/store/selectors';
import { isWorthShowing } from './messages';
import { routeOfNotice } from './routeOfNotice';
import { useNotificationTaps } from './useNotificationTaps';

afterEach(() => void vi.useRealTimers());

const date = '2024-03-05';

test.each<[PushMessageData, unknown]>([
  [{ type: 'note_added', workDayId: 'w', date }, ['planner', { action: 'note_added', workDay: 'w', date }]],
  [{ type: 'schedule_created', scheduleId: 's', date }, ['my-hours']],
  [{ type: 'job_task_complete', jobId: 'j' }, ['job-details', { jobId: 'j' }]],
  [{ type: 'job_task_complete' }, undefined],
  [{ type: 'pay_day' }, ['manage-pay-period']],
  [{}, undefined],
])('in a company without scheduling, %j opens %j', (data, route) => {
  const features = { ...getFeatures(createStore().getState()), timesheets: true, scheduling: false };
  expect(routeOfNotice(data, features)).toEqual(route);
});

test.each<[PushMessageData, string, boolean]>([
  [{ type: 'chat_message_received', companyPin: 'A', chatId: 'team_chat' }, 'chat', false],
  [{ type: 'announcement_added', companyPin: 'A', chatId: 'team_chat' }, 'task-chat', false],
  [{ type: 'chat_message_received', companyPin: 'A', chatId: 'team_chat' }, 'planner', true],
  [{ type: 'chat_message_received', companyPin: 'A', chatId: 'other' }, 'chat', true],
  [{ type: 'announcement_added', companyPin: 'B', chatId: 'team_chat' }, 'chat', true],
  [{ 'af-uinstall-tracking': true }, 'planner', false],
])('%j on %s shows: %s', (data, route, shows) => {
  expect(isWorthShowing(data, route, { companyPin: 'A', chatId: 'team_chat' })).toBe(shows);
});

test('a tap waits for the navigator and its company, the last one counts, and that of a left company does nothing', async () => {
  vi.useFakeTimers();
  const navigate = vi.spyOn(rootNavigation, 'navigate').mockReturnValue();
  const isReady = vi.spyOn(navigationRef, 'isReady').mockReturnValue(false);
  const listen = vi.spyOn(navigationRef, 'addListener');
  const store = createStore();
  const companyOf = (pin: string): Company => ({ ...getCompany(store.getState()), pin });
  const enter = (pin: string) => store.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: companyOf(pin) });
  const join = (...pins: string[]) => {
    const companies = Object.fromEntries(pins.map((pin) => [pin, companyOf(pin)]));
    store.dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies });
  };
  store.dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: 'u', email: '', emailVerified: true } });
  store.dispatch({ type: ActionTypes.COMPANY_INVITES_SUCCESS, companyInvites: [] });
  join('A');
  store.dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: 'A' });
  enter('A');
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
  const { result } = renderHook(useNotificationTaps, { wrapper });
  const after = async (step: () => unknown) => {
    act(() => void step());
    await act(() => vi.advanceTimersByTimeAsync(100));
    return navigate.mock.calls.splice(0);
  };
  const tap = (companyPin: string, chatId: string) =>
    result.current({ id: chatId, title: '', message: '', data: { type: 'chat_message_received', companyPin, chatId } });

  expect(await after(() => tap('A', 'early'))).toEqual([]);
  isReady.mockReturnValue(true);
  const onReady = listen.mock.calls[0]?.[1];
  expect(await after(() => onReady?.({ type: 'ready' }))).toEqual([['chat', { chat: 'early' }]]);

  expect(await after(() => [tap('B', 'first'), tap('B', 'second')])).toEqual([]);
  expect(getActiveCompanyPin(store.getState())).toBe('A');
  expect(await after(() => join('A', 'B'))).toEqual([]);
  expect(getActiveCompanyPin(store.getState())).toBe('B');
  expect(await after(() => enter('B'))).toEqual([['chat', { chat: 'second' }]]);
  expect(await after(() => tap('B', 'second'))).toEqual([['chat', { chat: 'second' }]]);
});
