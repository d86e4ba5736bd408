import type { Tutorials } from '@/domain/constants';
import type { TipId } from '../tips';
import type { NoFields } from './types';

export interface OnboardingActions {
  SET_ACTIVE_TIP: TipId;
  COMPLETE_TIP: TipId;
  DISABLE_TIPS: NoFields;
  /** The user did what a tip of the planner points at. */
  PLANNER_CREATE_SCHEDULE: NoFields;
  PLANNER_SEE_SCHEDULE_SUMMARY: NoFields;

  /** Something happened that any slice may react to. */
  EMIT_EVENT: { event: string };

  TUTORIAL_START: { tutorial: Tutorial; step?: number };
  TUTORIAL_NEXT_STEP: NoFields;
  TUTORIAL_CHANGE_STEP: { step: number };
  TUTORIAL_COMPLETE: { tutorialId: Tutorials };
  TUTORIAL_CANCEL: NoFields;
  TUTORIAL_EMIT_ERROR: { error: string };
  TUTORIAL_PROGRESS_CHANGE_HEIGHT: { height: number };
  TUTORIAL_ASK_FOR_TOUR: NoFields;
  TUTORIAL_TOGGLE_DISABLED: NoFields;
}

export interface Tutorial {
  id: Tutorials;
}
