import { toDay } from '@/domain/dates/dates';
import type { Alert } from '@/domain/platform/alerts';
import type { ClockPhoto, GeoPosition, WorkDay } from '@/domain/records/workDay';
import { confirmFutureWorkDaySubmit } from '@/domain/workDays/confirmations';
import { t } from '@/i18n';
import { logAddWorkDay, logClockIn, logClockOut, logEndBreak, logStartBreak } from '@/services/analytics/workDayEvents';
import type { AppThunk } from '@/store/dispatch';
import { isOwner, isPhotoClockInEnabled, isPhotoClockOutEnabled } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { Geocoder } from '../geocoding/geocoder';
import { editWorkDayTimer, startStopLunch, stopWorkDayTimer, submitWorkDayTimer } from '../operations/clock';
import { addWorkDay, editWorkDay } from '../operations/workDays';
import { buildSavedWorkDay, type ClockEventName } from './buildSavedWorkDay';
import { endClockOutReminder, startClockOutReminder } from './clockOutReminder';
import { hasFlag, setFlag } from './deviceFlags';

interface Event {
  workDay: WorkDay;
  /** Whose work day it is; somebody else may be saving it. */
  employeeId: string;
  gpsPosition?: GeoPosition;
}

export interface RunningEvent extends Event {
  previousWorkDay: WorkDay;
}

interface Entry extends Event {
  previousWorkDay?: WorkDay;
  hours: string;
  minutes: string;
}

export type WorkDayOperations = ReturnType<ReturnType<typeof makeWorkDayOperations>>;

/**
 * What the editor can do with a work day. A clock event counts from its press and waits for nothing but its photo: the
 * clock-in cache uploads that and looks up the address afterwards.
 */
export const makeWorkDayOperations = (alert: Alert, takePhoto: () => Promise<ClockPhoto>) =>
  ((dispatch, getState) => {
    const isOwn = (employeeId: string) => getActiveUser(getState()).id === employeeId;

    async function build(
      event: ClockEventName,
      { workDay, employeeId, gpsPosition: position }: Event,
      needsPhoto = false,
    ) {
      const time = Date.now();
      const localPhoto = needsPhoto && isOwn(employeeId) ? await takePhoto() : undefined;
      return buildSavedWorkDay(getState(), workDay, { event, time, employeeId, position, localPhoto });
    }

    /** For the analytics, which may wait for it. */
    async function findAddress(position?: GeoPosition | null): Promise<string | undefined> {
      return position && getState().network.connected ? Geocoder.geocode(position).catch(() => undefined) : undefined;
    }

    async function changeBreak(name: ClockEventName, event: RunningEvent, log: (workDay: WorkDay) => void) {
      const record = await build(name, event);
      log(record);
      await dispatch(startStopLunch(record, event.previousWorkDay));
    }

    function saveEntry(record: WorkDay, previous?: WorkDay): Promise<void> {
      if (previous) return dispatch(editWorkDay(record, previous));
      logAddWorkDay(record, isOwner(getState()) && isOwn(record.employeeID));
      return dispatch(addWorkDay(record));
    }

    const ask = (title: string, message: string, onPress: () => void) =>
      alert(title, message, [{ text: t('common:no') }, { text: t('common:yes'), onPress }]);

    async function confirmHours(record: WorkDay, previous?: WorkDay): Promise<void> {
      const save = () => saveEntry(record, previous);
      if (record.duration === 0) return ask(t('common:attention'), t('work_day:no_hours_message'), save);
      const isOvernight = record.startTime && record.endTime && toDay(record.endTime) !== record.date;
      if (!isOvernight || (await hasFlag('GRAVEYARD_SHIFT_ENABLED'))) return save();
      ask(t('common:overnight_shift'), t('work_day:overnight_shift_question'), () => {
        setFlag('GRAVEYARD_SHIFT_ENABLED');
        void save();
      });
    }

    return {
      async clockIn(event: Event): Promise<void> {
        const record = await build('startingTimer', event, isPhotoClockInEnabled(getState()));
        const { pin, clockOutReminder } = getCompany(getState());
        if (clockOutReminder && isOwn(event.employeeId)) void startClockOutReminder(record.id, pin, t);
        void findAddress(record.startPosition).then((startLocation) => logClockIn({ ...record, startLocation }));
        await dispatch(submitWorkDayTimer(record));
      },

      async clockOut(event: RunningEvent): Promise<void> {
        const record = await build('endingTimer', event, isPhotoClockOutEnabled(getState()));
        if (isOwn(event.employeeId)) void endClockOutReminder();
        void findAddress(record.endPosition).then((endLocation) => logClockOut({ ...record, endLocation }));
        await dispatch(stopWorkDayTimer(record, event.previousWorkDay));
      },

      startLunch: (event: RunningEvent) => changeBreak('startingLunch', event, logStartBreak),
      endLunch: (event: RunningEvent) => changeBreak('endingLunch', event, logEndBreak),

      editWorkDayTimer: ({ workDay, previousWorkDay, employeeId }: RunningEvent): Promise<void> =>
        dispatch(editWorkDayTimer(buildSavedWorkDay(getState(), workDay, { employeeId }), previousWorkDay)),

      /** Resolves at once when it asks a question, which may never be answered. */
      async submitWorkDay({ workDay, previousWorkDay, employeeId, hours, minutes }: Entry): Promise<void> {
        if (!getState().network.connected) {
          return alert(t('common:no_internet_connection'), t('work_day:only_offline_clock_in'));
        }
        const record = buildSavedWorkDay(getState(), workDay, { employeeId, hours, minutes });
        if (previousWorkDay || record.date <= toDay()) return confirmHours(record, previousWorkDay);
        void confirmFutureWorkDaySubmit(alert, t).then((isMeant) => (isMeant ? confirmHours(record) : undefined));
      },
    };
  }) satisfies AppThunk<unknown>;
