import { createStore } from '@/store/createStore';
import { type Connection, createNetworkReports } from './networkReports';

const online = { isConnected: true, isInternetReachable: null };
const cutOff = { isConnected: true, isInternetReachable: false };
const offline = { isConnected: false, isInternetReachable: false };

test.each<[string, boolean, Connection[], boolean[]]>([
  ['the first report counts, repetitions do not', true, [online, { isConnected: true }, online], [true]],
  ['a network without internet', true, [online, cutOff, offline, online], [true, false, true]],
  ['a network with a server of its own', false, [cutOff, offline], [true, false]],
])('%s', (_, needsInternet, reports, expected) => {
  const { dispatch, getState, subscribe } = createStore();
  const sent: boolean[] = [];
  subscribe(() => sent.push(getState().network.connected));
  reports.forEach(createNetworkReports(dispatch, needsInternet));
  expect(sent).toEqual(expected);
});
