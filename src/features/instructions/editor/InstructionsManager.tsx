import { useAlert } from '@/components/dialogs/alert';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { alertCommonError } from '@/domain/platform/alerts';
import type { Instruction } from '@/domain/records/instruction';
import { t } from '@/i18n';
import { addInstructionMedia, deleteInstructionMedia } from '../instruction';
import { InstructionInputList, type InstructionInputSettings } from './InstructionInputList';

interface InstructionsManagerProps extends InstructionInputSettings {
  instructions?: readonly Instruction[] | null;
  /** Gets the whole new list. `mayWait` is true for typing and for a new, empty entry. */
  onInstructionsChange: (instructions: Instruction[], mayWait: boolean) => void;
}

/** Edits a list of instructions. It saves nothing: its owner holds the list and passes it back in. */
export function InstructionsManager({ instructions, onInstructionsChange, ...settings }: InstructionsManagerProps) {
  const alert = useAlert();
  // Uploads and confirmations end after later edits.
  const listRef = useUpdatedRef(instructions);
  const onChangeRef = useUpdatedRef(onInstructionsChange);

  const report = (list: Instruction[], mayWait: boolean) => {
    // Two uploads may end before the owner has rendered again.
    listRef.current = list;
    onChangeRef.current(list, mayWait);
  };
  const replace = (id: string, change: (instruction: Instruction) => Instruction | [], mayWait = false) => {
    const list = listRef.current;
    if (!list) return alertCommonError(alert, t);
    if (!list.some((entry) => entry?.id === id)) return;
    report(
      list.flatMap((entry) => (entry?.id === id ? change(entry) : entry)),
      mayWait,
    );
  };

  return (
    <InstructionInputList
      {...settings}
      instructions={instructions ?? []}
      onChangeText={(id, text) => replace(id, (entry) => ({ ...entry, text }), true)}
      onAssignedEmployeesChanged={(id, assignedEmployees) => replace(id, (entry) => ({ ...entry, assignedEmployees }))}
      onAddMedia={(id, media) => replace(id, (entry) => addInstructionMedia(entry, media))}
      onDeleteMedia={(id, media) => replace(id, (entry) => deleteInstructionMedia(entry, media))}
      onDelete={(id) => {
        defaultLayoutAnimation();
        replace(id, () => []);
      }}
      onAdd={(instruction) => {
        defaultLayoutAnimation();
        report([...(listRef.current ?? []), instruction], true);
      }}
    />
  );
}
