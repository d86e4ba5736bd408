import { isValidEmail } from '@/domain/platform/links';
import { generateUid } from '@/domain/utils/ids';

/** A chip. */
export interface Label {
  id: string;
  /** As it was typed. */
  label: string;
}

export const createLabel = (label: string): Label => ({ id: generateUid(), label });

/** One with the very same text is replaced where it stands. */
export function addLabel(labels: readonly Label[], added: Label): Label[] {
  const index = labels.findIndex(({ label }) => label === added.label);
  return index < 0 ? [...labels, added] : labels.map((held, at) => (at === index ? added : held));
}

/** The addresses to send. `taken` is one that was typed but not made a chip yet. */
export function collectEmails(labels: readonly Label[], typed: string): { emails: string[]; taken?: string } {
  const emails = labels.map(({ label }) => label.trim());
  const taken = typed.trim();
  return isValidEmail(taken) && !emails.includes(taken) ? { emails: [...emails, taken], taken } : { emails };
}
