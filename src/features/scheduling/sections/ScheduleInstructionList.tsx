import { useAlert } from '@/components/dialogs/alert';
import { useOnChange } from '@/components/hooks/hooks';
import type { Instruction } from '@/domain/records/instruction';
import type { Schedule } from '@/domain/records/schedule';
import { applyScheduleChanges } from '@/domain/schedules/changes';
import { InstructionList, type InstructionListProps, withInstructionMessaging } from '@/features/instructions/views';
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
  const alert = useAlert();
  const dispatch = useAppDispatch();
  const markedId = useAppSelector(({ scheduling }) => scheduling.editInstructionLoading);
  const hasFailed = useAppSelector(({ scheduling }) => scheduling.editInstructionError !== null);
  useOnChange(hasFailed, () => {
    if (!hasFailed) return;
    alert(t('scheduling:instruction_complete_error_title'), t('scheduling:instruction_complete_error_message'));
  });

  const mark = (instruction: Instruction) => {
    if (schedule) void dispatch(editScheduleInstruction(date, schedule, instruction));
  };
  const reply = (instruction: Instruction) => {
    onChatOpen?.();
    openChat(instruction, 'schedule', schedule?.employeeIds);
  };
  return (
    <InstructionList
      {...list}
      instructions={schedule?.instructions}
      editInstructionLoading={markedId}
      onEdit={list.showCompletion ? mark : undefined}
      openChat={hideReply ? undefined : reply}
    />
  );
});
