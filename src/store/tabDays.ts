import type { AppStore } from './createStore';

/** A phone's app is not reloaded: each start shows today. */
export function keepTabDays(_store: AppStore): void {}
