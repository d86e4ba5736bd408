import type { ExportFormats } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import { dayjs } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import { authentication } from '@/services/firebase/auth';
import { getServerUrl } from '@/services/server/serverUrl';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { ServerFileResult } from '@/store/actions/workDays';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { selectCustomExportSettings } from '@/store/selectors/exportSettings';
import { getCompany, getSelectedRoleId } from '@/store/selectors/getters';

/** A year of a large company takes a while. */
const REPORT_TIME = 120_000;

/** Has the server build a report and mail it. Resolves to the file, or to nothing after a failure. */
export function exportPayPeriod(
  email: string,
  dateRange: DateRange,
  employeeIds: readonly string[] | undefined,
  format: ExportFormats,
  jobIds?: readonly string[],
): AppThunk<Promise<ServerFileResult | undefined>> {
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
      const file = await withTimeLimit(requestFile(request), REPORT_TIME);
      dispatch(forCompany(pin, { type: ActionTypes.EXPORT_PAY_PERIOD_SUCCESS, payPeriod: dateRange, email, file }));
      return file;
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.EXPORT_PAY_PERIOD_FAILURE, error: extractError(error) }));
      return undefined;
    }
  };
}

async function requestFile(request: object): Promise<ServerFileResult> {
  const token = await authentication().currentUser?.getIdToken();
  const response = await fetch(`${getServerUrl()}/api/v1/workDays/exportPayPeriod`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    body: JSON.stringify(request),
  });
  if (response.status !== 200) throw new Error('server_error');
  const { data, name, type }: Partial<ServerFileResult> = await response.json();
  if (!data || !name || !type) throw new Error('invalid_data');
  return { data, name, type };
}
