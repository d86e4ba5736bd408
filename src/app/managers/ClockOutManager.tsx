import { useEffect } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useSheet } from '@/components/hooks/useSheet';
import { findUnanswered, type Unanswered } from '@/features/workdays/provider/unansweredClockOut';
import { WorkDayModal } from '@/features/workdays/views';
import { notify } from '@/services/reporting/notify';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors';

/** Asks again for the break of a "Clock Out" over which the app was closed, wherever it opens. */
export function ClockOutManager() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const pin = useAppSelector((state) => getCompany(state).pin);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const { open, subject, modal } = useSheet<Unanswered>();
  const { visible } = modal;
  useEffect(() => {
    if (!pin || !userId || visible) return undefined;
    let isCurrent = true;
    const ask = (found?: Unanswered) => found && isCurrent && open(found);
    dispatch(findUnanswered(alert)).then(ask, notify);
    return () => void (isCurrent = false);
  }, [dispatch, alert, open, pin, userId, visible]);
  return <WorkDayModal {...modal} workDay={subject?.shift} pressed={subject?.press} />;
}
