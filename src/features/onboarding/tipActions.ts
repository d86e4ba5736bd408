import { ActionTypes } from '@/store/actionTypes';
import type { TipGroups, Tips } from '@/store/tips';

export const setActiveTip = (tipGroup: TipGroups, tip: Tips) => ({ type: ActionTypes.SET_ACTIVE_TIP, tipGroup, tip });

export const completeTip = (tipGroup: TipGroups, tip: Tips) => ({ type: ActionTypes.COMPLETE_TIP, tipGroup, tip });

/** For good, on this device. */
export const disableTips = () => ({ type: ActionTypes.DISABLE_TIPS });
