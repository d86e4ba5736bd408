import { useEffect } from 'react';
import { useToast } from '@/components/feedback/toast';
import { getWorkDay } from '@/features/workdays';
import { type WorkDayOptionsOpeners, type WorkDayOptionsProps, withWorkDayOptions } from '@/features/workdays/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

interface LinkedNotesProps extends WorkDayOptionsProps {
  /** Each new one opens the notes of that work day. */
  request?: { workDayId: string };
}

/** The notes that a link or a notice tells of, in the sheet that the rows have. */
export const LinkedNotes = withWorkDayOptions(function Notes(props: LinkedNotesProps & WorkDayOptionsOpeners) {
  const { request, openNotesModal } = props;
  const { show } = useToast();
  const pin = useAppSelector((state) => getCompany(state).pin);
  useEffect(() => {
    if (!request || !pin) return undefined;
    let isWanted = true;
    getWorkDay(pin, request.workDayId).then(
      (workDay) => isWanted && workDay?.notes?.length && openNotesModal(workDay),
      () => isWanted && show(t('common:failed_to_load')),
    );
    return () => void (isWanted = false);
  }, [pin, request, openNotesModal, show]);
  return null;
});
