import type { Store } from '../contracts';
import { openRecords } from '../records';
import { refusal } from './refusal';
import { fingerprint, newSecret } from './secrets';

export type CodeKind = 'PASSWORD_RESET' | 'VERIFY_EMAIL' | 'VERIFY_AND_CHANGE_EMAIL' | 'RECOVER_EMAIL';

/** What the link in an e-mail allows its reader to do once. */
interface ActionCode {
  kind: CodeKind;
  account: string;
  /** The address that the code is about; for RECOVER_EMAIL the one to go back to. */
  email: string;
  newEmail?: string;
  expiresAt: number;
}

export interface Codes {
  create(code: Omit<ActionCode, 'expiresAt'>): Promise<string>;
  /** Looks without using it up. */
  read(secret: string): ActionCode;
  take(secret: string): ActionCode;
  /** Forgets all codes of an account, or those of one kind. */
  end(account: string, kind?: CodeKind): void;
}

const HOURS: Record<CodeKind, number> = {
  PASSWORD_RESET: 1,
  VERIFY_EMAIL: 72,
  VERIFY_AND_CHANGE_EMAIL: 72,
  RECOVER_EMAIL: 24 * 30,
};
const KEPT_AFTER_EXPIRY = 7 * 86_400_000;

export function openCodes(store: Store): Codes {
  const codes = openRecords<ActionCode>(store, 'action_codes');
  for (const [key, { expiresAt }] of codes.all) {
    if (expiresAt + KEPT_AFTER_EXPIRY < Date.now()) void codes.delete(key);
  }

  function read(secret: string): ActionCode {
    const code = codes.all.get(fingerprint(secret));
    if (!code) throw refusal('INVALID_OOB_CODE');
    if (code.expiresAt < Date.now()) throw refusal('EXPIRED_OOB_CODE');
    return code;
  }

  function end(account: string, kind?: CodeKind, since = 0): void {
    for (const [key, code] of codes.all) {
      const isMeant = code.account === account && (code.kind === kind || !kind) && code.expiresAt >= since;
      if (isMeant) void codes.delete(key);
    }
  }

  return {
    async create(code) {
      const secret = newSecret();
      await codes.set(fingerprint(secret), { ...code, expiresAt: Date.now() + HOURS[code.kind] * 3_600_000 });
      return secret;
    },
    read,
    take(secret) {
      const code = read(secret);
      void codes.delete(fingerprint(secret));
      // Who goes back to an address undoes the changes since, also a thief's: they have no way back of their own.
      if (code.kind === 'RECOVER_EMAIL') end(code.account, 'RECOVER_EMAIL', code.expiresAt);
      return code;
    },
    end,
  };
}
