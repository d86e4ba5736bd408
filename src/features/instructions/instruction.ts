import type { Instruction, InstructionMedia } from '@/domain/records/instruction';
import { generateUid } from '@/domain/utils/ids';

export function createNewInstruction(): Instruction {
  return { id: generateUid(), text: '', media: null, assignedEmployees: [] };
}

export function instructionHasMedia({ media }: Instruction): boolean {
  return getMediaList(media).length > 0;
}

/** Blanks count as text. */
export function instructionHasContent(instruction: Instruction): boolean {
  return Boolean(instruction.text) || instructionHasMedia(instruction);
}

/** New images come first. */
export function addInstructionMedia(instruction: Instruction, media: readonly InstructionMedia[]): Instruction {
  return { ...instruction, media: [...media, ...without(instruction.media, media)] };
}

export function deleteInstructionMedia(instruction: Instruction, media: readonly InstructionMedia[]): Instruction {
  return { ...instruction, media: without(instruction.media, media) };
}

/** Older records hold a single image. */
export function getMediaList(media: Instruction['media']): InstructionMedia[] {
  return [media ?? []].flat();
}

function without(held: Instruction['media'], media: readonly InstructionMedia[]): InstructionMedia[] {
  return getMediaList(held).filter(({ id }) => !media.some((image) => image.id === id));
}
