import {
  type CommonNavigationAction,
  type ParamListBase,
  type Router,
  type StackActionType,
  type StackNavigationState,
  StackRouter,
  type StackRouterOptions,
} from '@react-navigation/native';

type State = StackNavigationState<ParamListBase>;
type Action = CommonNavigationAction | StackActionType;

const countSteps = ({ history, routes }: State): number => history?.length ?? routes.length;

/**
 * A page that is opened beneath others, such as a tab, takes them away. For the browser that is a step on and not back, so
 * that its Back opens them again. It counts steps by the length of `history`.
 */
export function BrowserStackRouter(options: StackRouterOptions): Router<State, Action> {
  const router = StackRouter(options);
  return {
    ...router,
    /** Whoever signs out or changes the company leaves all pages behind, and the browser steps back past them. */
    getStateForRouteNamesChange(state, options) {
      const { history: _, ...left } = router.getStateForRouteNamesChange(state, options);
      return left;
    },
    getStateForAction(state, action, config) {
      const next = router.getStateForAction(state, action, config);
      if (!next || next.stale !== false || action.type === 'RESET') return next;
      const isOpenedBeneath = action.type === 'NAVIGATE' && next.routes.length < state.routes.length;
      // One step more would be undone by going back within the page.
      const added = isOpenedBeneath ? 2 : next.routes.length - state.routes.length;
      const steps = countSteps(state) + added;
      return steps === next.routes.length ? next : { ...next, history: Array.from({ length: steps }) };
    },
  };
}
