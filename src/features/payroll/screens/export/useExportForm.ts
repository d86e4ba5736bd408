import { type NavigationProp, useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useWrite } from '@/components/dialogs/useWrite';
import { DateKeys } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { findMonthlyRange } from '@/domain/dates/payPeriods';
import { isMailAddress } from '@/domain/platform/links';
import type { DateRange } from '@/domain/records/dateRange';
import { extractError } from '@/domain/utils/errors';
import { exportPayPeriod, getRecordedDates } from '@/features/workdays';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { onReturn } from '@/services/device/onReturn';
import type { Routes, TabRoutes } from '@/services/navigation/routes';
import { REPORT_TOO_LARGE } from '@/services/server/appServer';
import { askedForProof } from '@/services/server/proofOfAddress';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import {
  activeAndDeletedEmployeesWithOwner,
  getActiveUser,
  getCompany,
  getDateRange,
  getSelectedRoleId,
  hasWagesAccess,
} from '@/store/selectors';
import { idsToRequest, mayRead, peopleInRange } from './choices';
import { usePreferredFormat, useRecentEmails } from './remembered';

type Start = TabRoutes['export-timesheets'];

interface Choices {
  dateRange?: DateRange;
  userIds?: readonly string[];
  jobIds?: readonly string[];
  email?: string;
  isEmailWrong?: boolean;
}

export type ExportFormState = ReturnType<typeof useExportForm>;

/** What the user has not chosen follows the route and the store, which may still be loading. */
export function useExportForm(start: Start) {
  const dispatch = useAppDispatch();
  const navigation = useNavigation<NavigationProp<Routes>>();
  const { write } = useWrite();
  // The tab stays mounted: who opens it on another range or person, or comes back on another day, begins anew.
  const [made, setMade] = useState<Choices & { start?: Start; day?: string }>({});
  const choices: Choices = made.start === start ? made : {};
  const choose = (change: Choices) =>
    setMade((last) => ({ ...(last.start === start && last), ...change, start, day: toDay() }));
  useFocusEffect(
    useCallback(() => {
      const forgetOtherDay = () => setMade((last) => (last.day === toDay() ? last : {}));
      forgetOtherDay();
      return onReturn(forgetOtherDay);
    }, []),
  );

  const plannerRange = useAppSelector((state) => getDateRange(state, { dateKey: start?.dateKey ?? DateKeys.daily }));
  const dateRange = choices.dateRange ?? start?.dateRange ?? plannerRange ?? findMonthlyRange();

  const user = useAppSelector(getActiveUser);
  const mayChoosePeople = useAppSelector(hasWagesAccess);
  const members = useAppSelector(activeAndDeletedEmployeesWithOwner);
  const roleId = useAppSelector(getSelectedRoleId);
  const recordedDates = useAppSelector((state) => state.workDays.recordedDates);
  // Either day may have been chosen as the later one.
  const [firstDay = '', lastDay = ''] = [dateRange.start, dateRange.end].sort();
  useEffect(() => {
    if (mayChoosePeople) dispatch(getRecordedDates({ start: firstDay, end: lastDay }));
  }, [dispatch, mayChoosePeople, firstDay, lastDay]);
  // The planner's role narrows a report that names nobody.
  const everybody = useMemo(() => {
    const ofRole = members.filter((member) => !roleId || member.roleId === roleId);
    return peopleInRange(ofRole, { start: firstDay, end: lastDay }, recordedDates);
  }, [members, roleId, firstDay, lastDay, recordedDates]);
  const offered = start?.employeeId ? [start.employeeId] : everybody;
  const userIds = mayChoosePeople ? (choices.userIds ?? offered) : [user.id ?? ''];
  const { jobIds = [] } = choices;
  const [format, setFormat] = usePreferredFormat();

  const recent = useRecentEmails();
  const lastEmail = useAppSelector((state) => state.workDays.exportEmail);
  const { employeeAccess } = useAppSelector(getCompany);
  // Whoever was sent their own hours is not offered for those of others.
  const lastReader = members.find((member) => lastEmail && member.email?.toLowerCase() === lastEmail.toLowerCase());
  const isOffered = !mayChoosePeople || !lastReader || mayRead(userIds, lastReader, employeeAccess);
  const email = choices.email ?? (isOffered ? lastEmail : null) ?? user.email ?? '';

  // Whoever has left finds the form again, as it was.
  const failure = (error: unknown) =>
    navigation.isFocused()
      ? (askedForProof(error, 'report', t('common:export_report')) ?? {
          title: t('work_day:export_error_title'),
          message: t(
            extractError(error) === REPORT_TOO_LARGE
              ? 'work_day:export_too_large_message'
              : 'work_day:export_error_message',
          ),
        })
      : undefined;
  function send(): void {
    const address = email.trim();
    if (!isMailAddress(address)) return choose({ isEmailWrong: true });
    recent.remember(address);
    const ids = userIds === everybody ? undefined : idsToRequest(userIds, everybody);
    const range = { start: firstDay, end: lastDay };
    const report = async () => {
      await dispatch(exportPayPeriod(address, range, ids, format, jobIds));
      // The next report may be about others.
      setMade((last) => ({ ...last, email: undefined }));
    };
    void write(report, { failure });
    void trackAmplitude(AmplitudeEvents.export_report);
  }
  return {
    dateRange,
    userIds,
    mayChoosePeople,
    jobIds,
    choose,
    format,
    setFormat,
    email,
    setEmail: (text: string) => choose({ email: text, isEmailWrong: false }),
    isEmailWrong: choices.isEmailWrong,
    recent,
    send,
  };
}
