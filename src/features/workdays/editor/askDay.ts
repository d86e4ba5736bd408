import { toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Alert } from '@/domain/platform/alerts';
import { t } from '@/i18n';

/**
 * For which day new hours are: those of today must not land on a past one that a planner happens to show. Nothing when the
 * question is left open.
 */
export const askDay = (alert: Alert, day: string): Promise<string | undefined> =>
  new Promise((resolve) =>
    alert(t('work_day:which_day'), '', [
      { text: t('common:today'), onPress: () => resolve(toDay()) },
      { text: localizedMoment(day).format('dddd, ll'), onPress: () => resolve(day) },
      { text: t('common:cancel'), style: 'cancel', onPress: () => resolve(undefined) },
    ]),
  );
