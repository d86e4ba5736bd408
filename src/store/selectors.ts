// The one way of screens and services to the state.
export * from './selectors/getters';
export * from './selectors/props';
