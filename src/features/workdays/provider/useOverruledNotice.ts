import { useEffect } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import { t } from '@/i18n';
import { getClockInCache } from '../offline/clockInCache';

/** Whoever clocked on a device that knew nothing of another one hears which hours stand. */
export function useOverruledNotice(): void {
  const alert = useAlert();
  useEffect(
    () =>
      getClockInCache().listenToOverruled((shift) => {
        if (!shift) return alert(t('work_day:overruled_title'), t('work_day:no_longer_running'));
        const { startTime, endTime, timerStart, queryDate, paid } = shift;
        const date = localizedMoment(startTime ?? queryDate).format('LL');
        const times = { start: formatTime(startTime), end: formatTime(endTime) };
        const ended = timerStart ? 'work_day:overruled_message' : 'work_day:overruled_by_entry';
        alert(t('work_day:overruled_title'), t(paid ? 'work_day:overruled_by_payment' : ended, { date, ...times }));
      }),
    [alert],
  );
}
