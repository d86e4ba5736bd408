import { useState } from 'react';
import { type FailureText, useOverlappingWrites } from '@/components/dialogs/useWrite';
import type { Instruction } from '@/domain/records/instruction';

/** Saves the done marks that are pressed in a list: the next one may be pressed while the last is on its way. */
export function useMarks(save: (instruction: Instruction) => Promise<unknown>, failure: FailureText) {
  const write = useOverlappingWrites();
  const [savingId, setSavingId] = useState<string | null>(null);
  const mark = async (instruction: Instruction) => {
    setSavingId(instruction.id);
    await write(() => save(instruction), { failure });
    setSavingId((last) => (last === instruction.id ? null : last));
  };
  return { savingId, mark };
}
