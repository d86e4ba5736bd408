import type { NavigationAction, NavigationState, Router } from '@react-navigation/native';

/** A screen that an address opens gets the first screen of its stack beneath it, so that there is a way back. */
export const withTopRoute = <State extends NavigationState, Action extends NavigationAction>(
  original: Router<State, Action>,
): Partial<Router<State, Action>> => ({
  getRehydratedState(state, options) {
    const [top] = options.routeNames;
    const isOpened = state.stale !== false && state.routes.some(({ name }) => options.routeNames.includes(name));
    if (!top || !isOpened || state.routes[0]?.name === top) return original.getRehydratedState(state, options);
    return original.getRehydratedState(
      { ...state, index: undefined, routes: [{ name: top }, ...state.routes] },
      options,
    );
  },
});
