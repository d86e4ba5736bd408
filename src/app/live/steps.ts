import type { Features } from '@/domain/constants';
import { MINUTE_MS } from '@/domain/dates/dates';

/** What decides which data are live. */
export interface LiveValues {
  /** Null while nobody is signed in. */
  userId: string | null;
  /** Empty without an active company. */
  companyPin: string;
  isAdmin: boolean;
  /** The record itself changes only when a switch does. */
  features: Readonly<Record<Features, boolean>>;
  connected: boolean;
  /** How many of the ways to sign in have told of a success. */
  signInSuccesses: number;
  rolesError: string | null;
  companyAccessError: string | null;
  companyInvitesError: string | null;
  appState: string;
  /** When the app came into that state. */
  appStateSince: number;
}

export type Step =
  | 'loadCompanyInvites'
  | 'listenToCompanyAccess'
  | 'stopCompanyAccess'
  | 'enterCompany'
  | 'listenToCompany'
  | 'loadRoles'
  | 'leaveCompany'
  | 'clearCompanyRecords'
  | 'listenAsAdmin'
  | 'stopAdminListeners';

const LONG_ABSENCE = 16 * MINUTE_MS;

/** What has to start and to end after a change, in this order. Without `before` nothing is live yet. */
export function nextSteps(before: LiveValues | undefined, now: LiveValues): Step[] {
  const was = { userId: before?.userId ?? null, companyPin: pinOf(before), isAdmin: before?.isAdmin ?? false };
  const companyPin = pinOf(now);
  const isOtherUser = now.userId !== was.userId;
  const isOtherCompany = companyPin !== was.companyPin;
  const hasLeft = isOtherCompany && was.companyPin !== '';
  const isOnlineAgain = before?.connected === false && now.connected;
  const steps: Step[] = [];

  if (isOtherUser && was.userId) steps.push('stopCompanyAccess');
  if (hasLeft) steps.push('leaveCompany');
  else if (was.isAdmin && !now.isAdmin) steps.push('stopAdminListeners');
  if (!now.userId) return steps;
  if (hasLeft) steps.push('clearCompanyRecords');

  const hasFailed = Boolean(now.companyAccessError || now.companyInvitesError);
  const hasSignedIn = now.signInSuccesses > (before?.signInSuccesses ?? now.signInSuccesses);
  const startsAnew = isOtherUser || (hasSignedIn && hasFailed);
  if (startsAnew || (isOnlineAgain && now.companyInvitesError)) steps.push('loadCompanyInvites');
  if (startsAnew || (isOnlineAgain && now.companyAccessError)) steps.push('listenToCompanyAccess');
  if (!companyPin) return steps;

  if (isOtherCompany) steps.push('enterCompany');
  // Some records are the user's own: a developer who looks at the app as a member sees that member's.
  if (isOtherCompany || isOtherUser || isBackAfterLong(before, now)) steps.push('listenToCompany');
  else if (isOnlineAgain && now.rolesError) steps.push('loadRoles');
  if (now.isAdmin && (isOtherCompany || !was.isAdmin || now.features !== before?.features)) steps.push('listenAsAdmin');
  return steps;
}

/** Without a sign-in no company is active. */
const pinOf = (values: LiveValues | undefined): string => (values?.userId ? values.companyPin : '');

function isBackAfterLong(before: LiveValues | undefined, now: LiveValues): boolean {
  const isBack = now.appState === 'active' && before !== undefined && before.appState !== 'active';
  return isBack && now.appStateSince - before.appStateSince >= LONG_ABSENCE;
}
