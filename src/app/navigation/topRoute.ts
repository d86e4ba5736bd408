import type {
  NavigationAction,
  NavigationState,
  PartialState,
  Router,
  RouterConfigOptions,
} from '@react-navigation/native';

/**
 * A screen that an address opens gets the first screen of its stack beneath it, so that there is a way back. An address
 * whose screen does not exist yet waits for the sign-in and the first company, but not for the next one.
 */
export function withTopRoute<State extends NavigationState, Action extends NavigationAction>(
  original: Router<State, Action>,
): Partial<Router<State, Action>> {
  let waiting: PartialState<State> | undefined;

  const open = (state: PartialState<State>, options: RouterConfigOptions): State => {
    const [top = ''] = options.routeNames;
    const routes = state.routes[0]?.name === top ? state.routes : [{ name: top }, ...state.routes];
    return original.getRehydratedState({ ...state, index: undefined, routes }, options);
  };

  return {
    getRehydratedState(state, options) {
      if (state.stale === false) return original.getRehydratedState(state, options);
      if (hasScreens(options, state)) return open(state, options);
      waiting = state;
      return original.getRehydratedState(state, options);
    },
    getStateForRouteNamesChange(state, options) {
      if (waiting && (hasScreens(state, waiting) || state.routeNames.includes('dashboard'))) waiting = undefined;
      const isNewStack = !hasScreens(options, state);
      if (waiting && isNewStack && hasScreens(options, waiting)) return open(waiting, options);
      return original.getStateForRouteNamesChange(state, options);
    },
  };
}

interface Opened {
  routes: readonly { name: string }[];
}

const hasScreens = ({ routeNames }: { routeNames: readonly string[] }, { routes }: Opened): boolean =>
  routes.some(({ name }) => routeNames.includes(name));
