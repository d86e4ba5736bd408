import { toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { DateKeys } from '@/domain/constants';
import type { Alert } from '@/domain/platform/alerts';
import { isDayDoubtful } from '@/features/calendar';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';

/**
 * For which day new hours are: those of today must not land on a past one that a planner happens to show. Nothing when the
 * question is left open.
 */
export const askDay =
  (alert: Alert, dateKey: DateKeys, day: string): AppThunk<Promise<string | undefined>> =>
  async (dispatch) => {
    if (!dispatch(isDayDoubtful(dateKey, day))) return day;
    return new Promise((resolve) =>
      alert(t('work_day:which_day'), '', [
        { text: t('common:today'), onPress: () => resolve(toDay()) },
        { text: localizedMoment(day).format('dddd, ll'), onPress: () => resolve(day) },
        { text: t('common:cancel'), style: 'cancel', onPress: () => resolve(undefined) },
      ]),
    );
  };
