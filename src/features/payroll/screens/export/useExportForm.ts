import { type NavigationProp, useNavigation } from '@react-navigation/native';
import { useEffect, useMemo, useState } from 'react';
import { useWrite } from '@/components/dialogs/useWrite';
import { useInputErrors } from '@/components/hooks/hooks';
import { DateKeys } from '@/domain/constants';
import { findMonthlyRange } from '@/domain/dates/payPeriods';
import { isMailAddress } from '@/domain/platform/links';
import type { DateRange } from '@/domain/records/dateRange';
import { extractError } from '@/domain/utils/errors';
import { exportPayPeriod, getRecordedDates } from '@/features/workdays';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import type { Routes, TabRoutes } from '@/services/navigation/routes';
import { REPORT_TOO_LARGE } from '@/services/server/appServer';
import { askedForProof } from '@/services/server/proofOfAddress';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import {
  activeAndDeletedEmployeesWithOwner,
  getActiveUser,
  getDateRange,
  getSelectedRoleId,
  hasWagesAccess,
} from '@/store/selectors';
import { idsToRequest, peopleInRange } from './choices';
import { usePreferredFormat, useRecentEmails } from './remembered';

type Start = TabRoutes['export-timesheets'];

interface Choices {
  dateRange?: DateRange;
  userIds?: readonly string[];
  jobIds?: readonly string[];
}

export type ExportFormState = ReturnType<typeof useExportForm>;

/** What the user has not chosen follows the route and the store, which may still be loading. */
export function useExportForm(start: Start) {
  const dispatch = useAppDispatch();
  const navigation = useNavigation<NavigationProp<Routes>>();
  const { write } = useWrite();
  // The tab stays mounted: who opens it on another range or person begins anew.
  const [made, setMade] = useState<Choices & { start?: Start }>({});
  const choices = made.start === start ? made : {};
  const choose = (change: Choices) => setMade({ ...choices, ...change, start });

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
  const [typed, setTyped] = useState<string>();
  const email = typed ?? lastEmail ?? user.email ?? '';
  const { validate, errors, clearAllErrors } = useInputErrors();
  function setEmail(text: string): void {
    setTyped(text);
    clearAllErrors();
  }

  // Whoever has left finds the form again, as it was.
  const failure = (error: unknown) =>
    navigation.isFocused()
      ? (askedForProof(error) ?? {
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
    if (!validate({ address: isMailAddress(address) })) return;
    recent.remember(address);
    const ids = userIds === everybody ? undefined : idsToRequest(userIds, everybody);
    const range = { start: firstDay, end: lastDay };
    void write(() => dispatch(exportPayPeriod(address, range, ids, format, jobIds)), { failure });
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
    setEmail,
    isEmailWrong: Boolean(errors.address),
    recent,
    send,
  };
}
