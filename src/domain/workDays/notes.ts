import { generateUid } from '../utils/ids';
import type { Instruction } from '../records/instruction';
import type { WorkDay } from '../records/workDay';

/** The notes as a list; older records hold one text. */
export function getWorkDayNotes(notes: WorkDay['notes']): Instruction[] {
  if (typeof notes === 'string') return [{ id: generateUid(), text: notes, assignedEmployees: [] }];
  return Array.isArray(notes) ? [...notes] : [];
}

export function getWorkDayNotesWithContent(notes: WorkDay['notes']): Instruction[] {
  const list = getWorkDayNotes(notes);
  return typeof notes === 'string' ? list : list.filter((note) => note?.text || [note?.media ?? []].flat().length > 0);
}
