import { Map } from 'immutable';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { findTipStep, type TipGroups, type TipId, type Tips } from '../tips';

/** Which tips the user of this device has seen. */
export interface TipsState {
  /** The user turned tips off. */
  disabled: boolean;
  /** On screen now. */
  activeTip?: TipId;
  completedTips: Map<TipGroups, Map<Tips, true>>;
  /** Each group's place of the tip completed last. */
  lastCompletedTips: Map<TipGroups, number>;
}

export const initialState: TipsState = { disabled: false, completedTips: Map(), lastCompletedTips: Map() };

export function tips(state = initialState, action: AppAction): TipsState {
  switch (action.type) {
    case ActionTypes.SET_ACTIVE_TIP:
      return { ...state, activeTip: { tipGroup: action.tipGroup, tip: action.tip } };
    case ActionTypes.COMPLETE_TIP:
      return complete(state, action);
    case ActionTypes.DISABLE_TIPS:
      return { ...state, disabled: true };
    default: {
      const { activeTip } = state;
      return activeTip && findTipStep(activeTip)?.completeAction === action.type ? complete(state, activeTip) : state;
    }
  }
}

function complete(state: TipsState, { tipGroup, tip }: TipId): TipsState {
  const step = findTipStep({ tipGroup, tip });
  if (!step) return state;
  return {
    ...state,
    activeTip: undefined,
    completedTips: state.completedTips.update(tipGroup, Map(), (completed) => completed.set(tip, true)),
    lastCompletedTips: state.lastCompletedTips.set(tipGroup, step.order),
  };
}
