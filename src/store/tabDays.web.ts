import type { DateKeys } from '@/domain/constants';
import { isLeftBehind, isStillShown } from '@/domain/dates/shownDay';
import { ActionTypes } from './actionTypes';
import type { AppStore } from './createStore';

const KEY = 'days';

type ChosenDay = [dateKey: DateKeys, day: string | undefined, chosenAt: number];

/**
 * A new start shows today, but a reloaded tab what it had on show: a phone's browser reloads it unasked, and the hours of the
 * night that has just ended stand on the day before. To be called once the stored state is back.
 */
export function keepTabDays(store: AppStore): void {
  for (const [dateKey, currentDate, chosenAt] of read()) {
    const isShown = isStillShown(chosenAt) && !isLeftBehind(currentDate ?? '', chosenAt);
    if (isShown) store.dispatch({ type: ActionTypes.CHANGE_DATE, dateKey, currentDate });
  }
  let { dates } = store.getState();
  store.subscribe(() => {
    const { dates: next } = store.getState();
    if (next === dates) return;
    dates = next;
    write([...next.chosenAt].map(([dateKey, chosenAt]) => [dateKey, next.currentDate.get(dateKey), chosenAt]));
  });
}

function read(): ChosenDay[] {
  try {
    return JSON.parse(sessionStorage.getItem(KEY) ?? '[]');
  } catch {
    return [];
  }
}

function write(days: ChosenDay[]): void {
  try {
    sessionStorage.setItem(KEY, JSON.stringify(days));
  } catch {
    // Then a reload shows today.
  }
}
