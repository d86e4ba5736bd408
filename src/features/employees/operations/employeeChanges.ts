import { deepEqual } from '@/domain/utils/collections';
import type { Employee } from '@/domain/records/people';

export interface EditorRights {
  isOwner: boolean;
  isAdmin: boolean;
  seesWages: boolean;
}

/** What a form changed of a member, and this editor may change: others work on the same record. */
export function employeeChanges(
  opened: Employee,
  edited: Employee,
  { isOwner, isAdmin, seesWages }: EditorRights,
): Partial<Employee> {
  const changes: Partial<Employee> = {};
  const compare = <Field extends keyof Employee>(field: Field) => {
    const value = edited[field];
    if (value !== undefined && !deepEqual(asStored(value), asStored(opened[field]))) changes[field] = value;
  };
  (['name', 'color'] as const).forEach(compare);
  if (isAdmin) compare('roleId');
  // Leave is paid by the hours of a regular day.
  if (seesWages) (['wage', 'regularWorkDay'] as const).forEach(compare);
  if (isOwner) (['isAdmin', 'access'] as const).forEach(compare);
  return changes;
}

/** A form fills in what a record leaves out. */
function asStored(value: unknown): unknown {
  const isEmpty = value === undefined || value === false || value === '' || deepEqual(value, {});
  return isEmpty ? null : value;
}
