/*
 * Names and numbers the steps of the set-up checklist and works out how far a stored checklist has
 * come. The list, its numbering and the progress all derive from `Steps`, so a new step there
 * lowers the share of each one: with five steps, one done gives 0.2.
 */
import { CompanyOnboardingChecklistSteps as Steps } from '@/domain/constants';

/** A step that is not done has no field. */
export type Checklist = { readonly [Id in Steps]?: { complete?: boolean } };

export interface ChecklistStep {
  id: Steps;
  /** From 1. */
  order: number;
  title: string;
}

/**
 * The `Record` type makes a step without a title a compile error.
 */
const TITLES: Record<Steps, string> = {
  [Steps.CREATE_COMPANY]: 'Start company',
  [Steps.PAY_PERIOD]: 'Choose pay period',
  [Steps.TIME_CLOCK_SETTINGS]: 'Configure time clock',
  [Steps.OVERTIME_SETTINGS]: 'Set payroll settings',
  [Steps.INVITE_EMPLOYEES]: 'Invite team',
};

const getChecklistStepTitle = (id: Steps): string => TITLES[id];

/**
 * The order is that in which `Steps` declares its values.
 */
export const checklistSteps: readonly ChecklistStep[] = Object.values(Steps).map((id, index) => ({
  id,
  order: index + 1,
  title: getChecklistStepTitle(id),
}));

/**
 * A missing checklist, a missing field and `complete: false` all count as not done.
 */
export const isStepComplete = (checklist: Checklist | null, id: Steps): boolean => checklist?.[id]?.complete === true;

/** From 0 to 1. */
export const caclulateChecklistProgress = (checklist: Checklist | null): number =>
  checklistSteps.filter(({ id }) => isStepComplete(checklist, id)).length / checklistSteps.length;
