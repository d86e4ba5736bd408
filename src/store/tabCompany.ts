import type { AppStore } from './createStore';

/** Phones show one company at a time. */
export function keepTabCompany(_store: AppStore): void {}
