import { translator } from '@/i18n';
import type { RootState } from '../rootReducer';
import { findTipStep, type TipGroups, type Tips } from '../tips';

export function isTipCompleted(state: RootState, tipGroup: TipGroups, tip: Tips): boolean {
  return state.tips.completedTips.get(tipGroup)?.has(tip) ?? false;
}

/** A group's tips show in their order, each right after the one before it. */
export function canTipShow(state: RootState, tipGroup: TipGroups, tip: Tips): boolean {
  if (!translator.isInitialized) return false;
  const step = findTipStep({ tipGroup, tip });
  const last = state.tips.lastCompletedTips.get(tipGroup) ?? -1;
  return step?.order === last + 1;
}
