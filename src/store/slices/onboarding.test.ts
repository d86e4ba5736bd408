import { beforeAll } from 'vitest';
import { initTranslations } from '@/i18n';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { createStore } from '../createStore';
import { canTipShow, isTipCompleted } from '../selectors/tips';
import { Tips } from '../tips';

const planner = (type: 'SET_ACTIVE_TIP' | 'COMPLETE_TIP', tip: Tips): AppAction => ({ type, tipGroup: 'planner', tip });

function run(...actions: AppAction[]) {
  const store = createStore();
  actions.forEach(store.dispatch);
  return store.getState();
}

let shownWithoutTexts: boolean;
beforeAll(async () => {
  shownWithoutTexts = canTipShow(run(), 'planner', 'planner_schedule');
  await initTranslations({}, 'en');
});

const create: AppAction = { type: 'PLANNER_CREATE_SCHEDULE' };

test.each<[string, AppAction[], Tips[]]>([
  ['at first', [], ['planner_schedule']],
  ['after the first', [planner('COMPLETE_TIP', 'planner_schedule')], ['file_drawer_button']],
  ['after one out of turn', [planner('COMPLETE_TIP', 'planner_schedule_summary')], []],
  ['when the user did what it says', [planner('SET_ACTIVE_TIP', 'planner_schedule'), create], ['file_drawer_button']],
  ['when the user did so before it showed', [create], ['planner_schedule']],
  ['after a tip that no longer exists', [planner('COMPLETE_TIP', 'change_day')], ['planner_schedule']],
])('the tip that may show %s', (_, actions, shown) => {
  const state = run(...actions);
  expect(Object.values(Tips).filter((tip) => canTipShow(state, 'planner', tip))).toEqual(shown);
});

test('no tip shows before its text can', () => {
  expect(shownWithoutTexts).toBe(false);
  expect(canTipShow(run(), 'planner', 'planner_schedule')).toBe(true);
});

test('a completed tip leaves the screen; tips turned off stay as they were', () => {
  const active = planner('SET_ACTIVE_TIP', 'planner_schedule');
  const state = run(active, create);
  expect(state.tips.activeTip).toBeUndefined();
  expect(isTipCompleted(state, 'planner', 'planner_schedule')).toBe(true);
  const { tips } = run(active, { type: ActionTypes.DISABLE_TIPS });
  expect(tips).toMatchObject({ disabled: true, activeTip: { tipGroup: 'planner', tip: 'planner_schedule' } });
});

test('hidden tutorial help stays hidden for the next person', () => {
  const { tutorial } = run(
    { type: ActionTypes.TUTORIAL_TOGGLE_DISABLED },
    { type: ActionTypes.TUTORIAL_START, tutorial: { id: 'EMPLOYER_TOUR' } },
    { type: ActionTypes.EMIT_EVENT, event: 'ENABLE_GPS' },
    { type: ActionTypes.FIREBASE_AUTH_INACTIVE },
  );
  expect(tutorial).toMatchObject({ disabled: true, active: false, event: null, hasShownTour: false });
});
