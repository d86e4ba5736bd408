import type { Instruction } from '@/domain/records/instruction';
import type { Schedule } from '@/domain/records/schedule';
import { applyScheduleChanges } from '@/domain/schedules/changes';
import {
  InstructionList,
  type InstructionListProps,
  useMarks,
  withInstructionMessaging,
} from '@/features/instructions/views';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { editScheduleInstruction } from '../operations/editScheduleInstruction';

interface ListProps extends Omit<
  InstructionListProps,
  'instructions' | 'onEdit' | 'editInstructionLoading' | 'openChat'
> {
  date: string;
  hideReply?: boolean;
  /** Called before a task chat opens: a sheet closes itself here. */
  onChatOpen?: () => void;
}

/** A schedule's instructions on a day, as the store holds them. With `showCompletion` they can be ticked off. */
export function ScheduleInstructionList(props: ListProps & { selectedScheduleId?: string | null }) {
  const { selectedScheduleId, ...list } = props;
  const stored = useAppSelector(({ scheduling }) => scheduling.cache.get(selectedScheduleId ?? ''));
  const schedule = applyScheduleChanges(stored, list.date);
  return <List {...list} schedule={schedule} scheduleId={stored?.id} jobId={stored?.jobId} />;
}

const List = withInstructionMessaging<ListProps & { schedule?: Schedule | null }>(function List(props) {
  const { schedule, date, hideReply, onChatOpen, openChat, ...list } = props;
  const dispatch = useAppDispatch();
  const { savingId, mark } = useMarks(
    async (instruction) => schedule && dispatch(editScheduleInstruction(date, schedule, instruction)),
    {
      title: t('scheduling:instruction_complete_error_title'),
      message: t('scheduling:instruction_complete_error_message'),
    },
  );

  const reply = (instruction: Instruction) => {
    onChatOpen?.();
    openChat(instruction, 'schedule', schedule?.employeeIds);
  };
  return (
    <InstructionList
      {...list}
      instructions={schedule?.instructions}
      editInstructionLoading={savingId}
      onEdit={list.showCompletion ? mark : undefined}
      openChat={hideReply ? undefined : reply}
    />
  );
});
