import { useEffect, useState } from 'react';
import { Announcement } from '@/components/feedback/Announcement';
import type { WorkDay } from '@/domain/records/workDay';
import { getClockInCache } from '@/features/workdays/offline/clockInCache';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors';

/** A screen reader drops what it is told while the editor closes, and the focus goes back to the page. */
const CLOSING_TIME = 700;

/** Whoever cannot see hears that they are clocked in, on their break or clocked out: at each change, wherever it was made. */
export function ClockAnnouncement() {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const [text, setText] = useState('');
  useEffect(() => {
    if (!pin || !userId) return undefined;
    let known: string | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = getClockInCache().listenToWorkDayTimer(pin, userId, (clock) => {
      const state = tell(clock);
      if (known !== undefined && state !== known) {
        clearTimeout(timer);
        timer = setTimeout(() => setText(state), CLOSING_TIME);
      }
      known = state;
    });
    return () => {
      stop();
      clearTimeout(timer);
      setText('');
    };
  }, [pin, userId]);
  return <Announcement text={text} />;
}

function tell(clock: WorkDay | null): string {
  if (!clock) return t('work_day:clocked_out');
  return t(clock.lunchStartDate ? 'work_day:on_lunch' : 'work_day:clocked_in');
}
