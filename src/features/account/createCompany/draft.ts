import type { Wizard } from './wizard';

// Phones keep an app that is left for a moment; only a page can be reloaded.
export const readDraft = (_pin: string): Wizard | undefined => undefined;
export const keepDraft = (_wizard: Wizard): void => {};
export const dropDraft = (): void => {};
