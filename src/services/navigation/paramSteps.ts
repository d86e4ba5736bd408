import {
  CommonActions,
  type NavigationAction,
  type ParamListBase,
  type Router,
  type TabNavigationState,
} from '@react-navigation/native';

/** Sets a tab's parameters as a step of its own, which the browser's Back undoes. */
export const pushParams = (params: object) => ({ ...CommonActions.setParams(params), step: 'push' });

/** Takes that step back. Where there is none, as after a reload, it sets these parameters. */
export const popParams = (params: object) => ({ ...CommonActions.setParams(params), step: 'pop' });

/** For tabs with a full history, whose router knows only steps from one tab to another. */
export function withParamSteps<Routes extends ParamListBase, Action extends NavigationAction>(
  router: Router<TabNavigationState<Routes>, Action>,
): Partial<Router<TabNavigationState<Routes>, Action>> {
  return {
    getStateForAction(state, action, options) {
      const { history } = state;
      const isInFront = history.at(-1)?.key === action.source;
      const step = isInFront && 'step' in action ? action.step : undefined;
      let steps = history;
      if (step === 'push') steps = [...history, ...history.slice(-1)];
      if (step === 'pop' && history.at(-2)?.key === action.source) steps = history.slice(0, -1);
      return router.getStateForAction(steps === history ? state : { ...state, history: steps }, action, options);
    },
  };
}
