import type { WorkDay } from '@/domain/records/workDay';
import { noteConfirmed } from '@/domain/workDays/confirmations';
import { stampEntry } from '@/domain/workDays/shiftLog';
import { getDeviceInfo } from '@/services/device/deviceInfo';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getClockInCache } from '../offline/clockInCache';
import { toRecord } from '../offline/entries';
import { fileRecord } from '../operations/clock';

/** Notes that somebody has found the hours of a clocked shift right. Like the press itself, it needs no connection. */
export function confirmHours(shift: WorkDay): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const account = getActiveUser(getState()).id ?? '';
    const now = Date.now();
    // Its photos are on their way with the press.
    const opened = toRecord(shift);
    const entry = { employeeId: account, timestamp: stampEntry(now, [shift]), deviceInfo: getDeviceInfo() };
    const workDay = noteConfirmed({
      ...opened,
      company: pin,
      submittedBy: account,
      updatedAt: now,
      editHistory: [...(shift.editHistory ?? []), entry],
    });
    const saved = await getClockInCache().save({ workDay, opened, account });
    for (const record of saved ?? []) dispatch(fileRecord(pin, record, record));
  };
}
