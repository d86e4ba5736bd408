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

/**
 * The addresses of a field that holds several, and what is left in it. The last one may still be typed, unless all of it came
 * at once. A single address stays in the field.
 */
export function takeEmails(text: string, isPasted: boolean): { emails: string[]; rest: string } {
  // Mail programs put names before them: "Long, Ivy" <ivy@example.com>.
  const hasNames = text.includes('<');
  const parts = text.split(/[\s,;<>"]+/).filter((part) => (hasNames ? part.includes('@') : part));
  const isSingle = parts.length < 2 && !/[,;>]\s*$/.test(text);
  const isOpen = !isPasted && !/[\s,;>]$/.test(text);
  const isTaken = (part: string, index: number) => isValidEmail(part) && !(isOpen && index === parts.length - 1);
  const emails = isSingle ? [] : parts.filter(isTaken);
  return { emails, rest: emails.length > 0 ? parts.filter((part, at) => !isTaken(part, at)).join(' ') : text };
}

/** The addresses to send. `taken` is one that was typed but not made a chip yet. */
export function collectEmails(labels: readonly Label[], typed: string): { emails: string[]; taken?: string } {
  const emails = labels.map(({ label }) => label.trim());
  const taken = typed.trim();
  return isValidEmail(taken) && !emails.includes(taken) ? { emails: [...emails, taken], taken } : { emails };
}
