/*
 * Keeps the accounts in stored records, with an index in memory that leads from emails and
 * provider sign-ins to account ids. The index is built from the records on opening; after that
 * `create` and `change` update it through `save`, and `remove` takes keys out. Whoever changes an
 * account by another way leaves the index behind.
 */
import { randomBytes } from 'node:crypto';
import { isFullForAccounts } from '../callers/quotas';
import type { Store } from '../contracts';
import { openRecords } from '../records';
import { refusal } from './refusal';

/** A sign-in with another service; the password is no provider here. */
export interface Provider {
  providerId: string;
  /**
   * The user's id at that service. With `providerId` it forms the key by which `byProvider` finds
   * the account.
   */
  rawId: string;
  email?: string;
  displayName?: string;
  photoUrl?: string;
}

export interface Account {
  id: string;
  /** Always lower case. */
  email?: string;
  emailVerified: boolean;
  displayName?: string;
  photoUrl?: string;
  disabled: boolean;
  passwordHash?: string;
  providers: Provider[];
  claims: Record<string, unknown>;
  /**
   * In milliseconds where `create` fills it in, unlike `validSince`, which counts seconds.
   */
  createdAt: number;
  lastLoginAt: number;
  /** Sign-ins before this second are over. */
  validSince: number;
}

/**
 * The password is not among the providers, so it is derived from the hash: an account with a hash
 * and one provider has two methods.
 */
export function signInMethods({ passwordHash, providers }: Account): string[] {
  return [...(passwordHash ? ['password'] : []), ...providers.map(({ providerId }) => providerId)];
}

export interface Accounts {
  get(id: string): Account | undefined;
  byEmail(email: string): Account | undefined;
  byProvider(providerId: string, rawId: string): Account | undefined;
  list(): Account[];
  create(details: Partial<Account>): Promise<Account>;
  /** Lays the changes over the record as it stands now. */
  change(id: string, changes: Partial<Account>): Promise<Account>;
  remove(id: string): Promise<void>;
}

/** `onSignInsEnded` hears of each account whose sign-ins so far are over, before the change is answered. */
export function openAccounts(store: Store, onSignInsEnded?: (id: string) => Promise<void>): Accounts {
  const records = openRecords<Account>(store, 'accounts');
  const keys = new Map<string, string>();
  for (const account of records.all.values()) file(account);

  const find = (key: string) => records.all.get(keys.get(key) ?? '');

  function file(account: Account): void {
    for (const key of keysOf(account)) keys.set(key, account.id);
  }

  async function save(account: Account, before?: Account): Promise<Account> {
    // An account may keep its own email; one that leads to another account is refused. This comes
    // before the index is touched, so a refusal leaves it as it was.
    if (account.email && (find(account.email)?.id ?? account.id) !== account.id) throw refusal('EMAIL_EXISTS');
    // The old keys must go before the new ones are entered, or those that stay the same would be
    // lost. When the email changes, the old one becomes free here.
    if (before) for (const key of keysOf(before)) keys.delete(key);
    file(account);
    await records.set(account.id, account);
    return account;
  }

  return {
    get: (id) => records.all.get(id),
    // Stored emails are lower case, so the one asked for must be too.
    byEmail: (email) => find(email.toLowerCase()),
    byProvider: (providerId, rawId) => find(providerKey(providerId, rawId)),
    list: () => [...records.all.values()],
    async create(details) {
      const now = Date.now();
      const id = details.id ?? newId();
      // Whoever is here already must be able to go on.
      if (isFullForAccounts(store.room)) throw refusal('TOO_MANY_ATTEMPTS_TRY_LATER');
      if (records.all.get(id)) throw refusal('DUPLICATE_LOCAL_ID');
      // The details win over the defaults, but `id` comes last, so that an undefined one in the
      // details cannot replace the new id.
      return save({
        emailVerified: false,
        disabled: false,
        providers: [],
        claims: {},
        createdAt: now,
        lastLoginAt: now,
        validSince: 0,
        ...details,
        id,
      });
    },
    async change(id, changes) {
      const account = records.all.get(id);
      if (!account) throw refusal('USER_NOT_FOUND');
      // A field left out of the changes keeps its value, while one given as undefined is cleared.
      const changed = await save({ ...account, ...changes }, account);
      // The change is already saved, so a failure here is logged and does not undo it or fail the
      // call.
      if (changed.validSince > account.validSince) await onSignInsEnded?.(id).catch(console.error);
      return changed;
    },
    async remove(id) {
      const account = records.all.get(id);
      if (!account) throw refusal('USER_NOT_FOUND');
      for (const key of keysOf(account)) keys.delete(key);
      await records.delete(id);
    },
  };
}

/** 28 letters and digits, as everywhere in Firebase. */
function newId(): string {
  // 48 bytes make 64 characters, which leaves plenty for 28 after "+" and "/" are dropped.
  return randomBytes(48).toString('base64').replaceAll(/[+/=]/g, '').slice(0, 28);
}

/**
 * The line break keeps the two parts apart: "a" with "bc" and "ab" with "c" give different keys.
 */
const providerKey = (providerId: string, rawId: string) => `${providerId}\n${rawId}`;

function keysOf({ email, providers }: Account): string[] {
  return [...(email ? [email] : []), ...providers.map(({ providerId, rawId }) => providerKey(providerId, rawId))];
}
