/*
 * Lets developers send one mail to the owners of a chosen group of companies. The input is checked
 * first, then the owners are picked by last activity, and their addresses are looked up as each
 * mail is handed to the outbox. A key made of the day, the text and the owner ties a repeated
 * request to the mails of the first.
 */
import { createHash } from 'node:crypto';
import { DAY_MS, toDay } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import { toPortions } from '@/domain/utils/collections';
import { send } from '../outgoing/outbox';
import { isDeveloper, refusal } from '../shared/callers';
import { accounts, isFailure } from '../shared/firebase';
import { type Fields, invalid, readChoice, readText } from '../shared/input';
import { readRecord } from './records';

const ACTIVE_DAYS = 7;
const MAILS_AT_ONCE = 10;

/** A message of the makers to the owners of companies. What does not go out at once waits in the outbox. */
export async function emailCompanies(body: Fields, uid: string): Promise<{ recipients: number }> {
  if (!isDeveloper(uid)) throw refusal('permission-denied', 'permission-denied');
  const subject = readText(body.subject, 'subject', 200).trim();
  const message = readText(body.message, 'message', 50_000).trim();
  // Checked after trimming, so blanks alone are refused. If both are empty, the subject is
  // reported.
  if (!subject || !message) throw invalid(subject ? 'message' : 'subject');
  const owners = await findOwners(readChoice(body.sendOption, 'sendOption', ['all', 'active', 'inactive']));

  // A second try on the same day reaches only those whom the first one missed.
  const cause = createHash('sha256')
    .update(JSON.stringify([toDay(), subject, message]))
    .digest('hex')
    .slice(0, 32);
  // Counts owners with an address whose mail was handed over, not mails that arrived.
  let recipients = 0;
  const write = async (owner: string) => {
    const to = await addressOf(owner);
    if (!to) return;
    await send(`companies-${cause}-${owner}`, { channel: 'mail', kind: 'companies', to, subject, body: message });
    recipients++;
  };
  // Portions run one after another: 25 owners go as 10, 10 and 5.
  for (const some of toPortions(owners, MAILS_AT_ONCE)) await Promise.all(some.map(write));
  return { recipients };
}

async function findOwners(group: 'all' | 'active' | 'inactive'): Promise<string[]> {
  const [companies, usage] = await Promise.all([
    readRecord<Record<string, Company>>('Companies'),
    readRecord<Record<string, { lastActive?: string }>>('Analytics'),
  ]);
  // A missing date parses to NaN, and no comparison with NaN is true, so a company without
  // recorded activity is inactive.
  const isActive = (pin: string) => Date.parse(usage?.[pin]?.lastActive ?? '') > Date.now() - ACTIVE_DAYS * DAY_MS;
  const chosen = Object.entries(companies ?? {}).filter(
    ([pin]) => group === 'all' || isActive(pin) === (group === 'active'),
  );
  // Somebody who owns several chosen companies gets one mail, and companies without an owner drop
  // out.
  return [...new Set(chosen.map(([, { owner }]) => owner))].filter(Boolean);
}

async function addressOf(uid: string): Promise<string | undefined> {
  try {
    return (await accounts.getUser(uid)).email;
  } catch (error) {
    // An owner whose account is gone is skipped; any other failure ends the mailing with an error.
    if (isFailure(error, 'auth/user-not-found')) return undefined;
    throw error;
  }
}
