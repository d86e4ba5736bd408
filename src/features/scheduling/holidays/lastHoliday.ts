import AsyncStorage from '@react-native-async-storage/async-storage';
import type { EmployeesById } from '@/domain/company/people';
import type { Holiday } from '@/domain/records/holiday';
import type { HolidayForm } from './holidayForm';

const LAST_HOLIDAY_KEY = 'LAST_HOLIDAY_KEY';

export function rememberHoliday(holiday: Holiday): void {
  AsyncStorage.setItem(LAST_HOLIDAY_KEY, JSON.stringify(holiday)).catch(() => {});
}

/** What a new holiday takes over from the last one of this device: its multiplier, and those of its people who remain. */
export async function loadSavedValues(users: EmployeesById): Promise<Partial<HolidayForm>> {
  try {
    const { percentIncrease, statPay = [] }: Holiday = JSON.parse((await AsyncStorage.getItem(LAST_HOLIDAY_KEY)) ?? '');
    const remaining = statPay.filter(({ employeeId }) => {
      const user = users[employeeId];
      return user && !user.deleted && !user.pending;
    });
    return { percentIncrease: percentIncrease.toString(), statPay: remaining };
  } catch {
    return {};
  }
}
