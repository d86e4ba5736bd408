import type { Holiday } from '@/domain/records/holiday';
import type { RootState } from '../rootReducer';
import { isAdmin } from './company';
import { getActiveUser, getHolidayCache } from './getters';
import { getCurrentDate, getDate, type SelectorProps } from './props';

export function getHolidayDate(state: RootState, props: SelectorProps): Holiday | undefined {
  return getHolidayCache(state).get(getDate(state, props) ?? '');
}

/** The day's holiday as the user may see it: members other than admins only see those that pay them. */
export function holidayForDate(state: RootState, props: SelectorProps): Holiday | undefined {
  const holiday = getHolidayDate(state, props);
  if (isAdmin(state)) return holiday;
  const { id } = getActiveUser(state);
  return holiday?.statPay?.some(({ employeeId }) => employeeId === id) ? holiday : undefined;
}

export function holidayForDateKey(state: RootState, props: SelectorProps): Holiday | undefined {
  return holidayForDate(state, { currentDate: getCurrentDate(state, props) });
}
