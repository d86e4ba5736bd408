import type { Instruction } from '@/domain/records/instruction';
import { completeJobNote } from '@/features/jobs';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors/getters';
import { InstructionList, type InstructionListProps } from './InstructionList';
import { useMarks } from './useMarks';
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
  const job = useAppSelector((state) => getJobs(state)[jobId]);
  const { savingId, mark } = useMarks(async (note) => job && dispatch(completeJobNote(job, note)), {
    title: t('scheduling:instruction_complete_error_title'),
    message: t('scheduling:instruction_complete_error_message'),
  });

  const reply = (note: Instruction) => {
    onChatOpen?.();
    openChat(note, 'job', job?.accessList);
  };
  return (
    <InstructionList
      {...list}
      instructions={job?.notes}
      editInstructionLoading={savingId}
      onEdit={list.showCompletion ? mark : undefined}
      openChat={hideReply ? undefined : reply}
    />
  );
});
