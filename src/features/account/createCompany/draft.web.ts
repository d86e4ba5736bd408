import type { Wizard } from './wizard';

const KEY = 'create-company';

/** What the same person had entered in this tab before the page was reloaded or left. */
export function readDraft(pin: string): Wizard | undefined {
  try {
    const draft: Wizard | null = JSON.parse(sessionStorage.getItem(KEY) ?? 'null');
    return draft?.company.pin === pin ? draft : undefined;
  } catch {
    return undefined;
  }
}

export function keepDraft(wizard: Wizard): void {
  try {
    sessionStorage.setItem(KEY, JSON.stringify(wizard));
  } catch {
    // Without storage the wizard starts anew after a reload.
  }
}

export function dropDraft(): void {
  try {
    sessionStorage.removeItem(KEY);
  } catch {
    // Nothing was kept.
  }
}
