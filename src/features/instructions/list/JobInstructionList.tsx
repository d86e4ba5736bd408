import { useToast } from '@/components/feedback/toast';
import { useOnChange } from '@/components/hooks/hooks';
import type { Instruction } from '@/domain/records/instruction';
import { completeJobNote } from '@/features/jobs';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors/getters';
import { InstructionList, type InstructionListProps } from './InstructionList';
import { withInstructionMessaging } from './withInstructionMessaging';

type Bound = 'instructions' | 'onEdit' | 'editInstructionLoading' | 'openChat';

interface JobInstructionListProps extends Omit<InstructionListProps, Bound> {
  jobId: string;
  hideReply?: boolean;
  /** Called before a task chat opens: a sheet closes itself here. */
  onChatOpen?: () => void;
}

/** The instructions of a job as the store holds them. With `showCompletion` everybody may tick them off. */
export const JobInstructionList = withInstructionMessaging<JobInstructionListProps>(function JobInstructionList(props) {
  const { jobId, hideReply, onChatOpen, openChat, ...list } = props;
  const dispatch = useAppDispatch();
  const toast = useToast();
  const job = useAppSelector((state) => getJobs(state)[jobId]);
  const completingNoteId = useAppSelector(({ jobs }) => jobs.completingNoteId);
  const hasFailed = useAppSelector(({ jobs }) => jobs.completingNoteError !== null);
  useOnChange(hasFailed, () => hasFailed && toast.show(t('common:network_error_toast')));

  const reply = (note: Instruction) => {
    onChatOpen?.();
    openChat(note, 'job', job?.accessList);
  };
  return (
    <InstructionList
      {...list}
      instructions={job?.notes}
      editInstructionLoading={completingNoteId}
      onEdit={job && list.showCompletion ? (note) => void dispatch(completeJobNote(job, note)) : undefined}
      openChat={hideReply ? undefined : reply}
    />
  );
});
