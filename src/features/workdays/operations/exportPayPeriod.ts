import type { ExportFormats } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import { dayjs } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import type { ServerFileResult } from '@/domain/records/file';
import { requestFile } from '@/services/server/appServer';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { selectCustomExportSettings } from '@/store/selectors/exportSettings';
import { getCompany, getSelectedRoleId } from '@/store/selectors/getters';

/** Has the server build a report and mail it. Resolves to the file. */
export function exportPayPeriod(
  email: string,
  dateRange: DateRange,
  employeeIds: readonly string[] | undefined,
  format: ExportFormats,
  jobIds?: readonly string[],
): AppThunk<Promise<ServerFileResult>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const request = {
      start: dateRange.start,
      end: dateRange.end,
      companyPin: pin,
      email,
      date: dayjs().format('L'),
      roleId: getSelectedRoleId(getState()) ?? null,
      employeeIds,
      format,
      jobIds,
      customSettings: selectCustomExportSettings(getState()),
    };
    dispatch({ type: ActionTypes.EXPORT_PAY_PERIOD, payPeriod: dateRange, email });
    try {
      const file = await requestFile('workDays/exportPayPeriod', request);
      dispatch(forCompany(pin, { type: ActionTypes.EXPORT_PAY_PERIOD_SUCCESS, payPeriod: dateRange, email, file }));
      return file;
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.EXPORT_PAY_PERIOD_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}
