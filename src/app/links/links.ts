import type { AttributionLink } from '@/services/analytics/appsFlyer';
import { isValidVerificationMode, parseUrl } from '@/domain/platform/links';
import { VerificationModes } from '@/domain/constants';
import type { RouteArguments } from '@/services/navigation/routes';
import type { NavigationStack } from '@/store/selectors';

/** What an e-mail, an invitation or an advertisement leads to. */
export interface DeepLink {
  route: RouteArguments<
    'verification' | 'link-employee' | 'join-company-pin' | 'manage-companies' | 'create-company-profile'
  >;
  /** Where it may be opened; every stack without it. */
  validStacks?: readonly NavigationStack[];
}

type LinkParameters = Readonly<Record<string, unknown>>;

const signedIn = ['admin', 'employee', 'registration'] as const;
/** They are for people who cannot sign in. */
const signedOutModes: readonly string[] = [VerificationModes.RESET_PASSWORD, VerificationModes.RECOVER_EMAIL];

/** The link that a value names; nothing for an unknown one, or when a parameter is missing. */
function recogniseLink(value: unknown, parameters: LinkParameters): DeepLink | undefined {
  switch (value) {
    case 'verification': {
      const { mode, oobCode } = parameters;
      if (!isText(oobCode) || !isValidVerificationMode(mode)) return undefined;
      return {
        route: ['verification', { mode, oobCode }],
        validStacks: signedOutModes.includes(mode) ? undefined : signedIn,
      };
    }
    case 'link_employee':
      return { route: ['link-employee', { placement: 'deeplink' }], validStacks: ['admin'] };
    case 'employee_invite':
      return { route: ['join-company-pin'], validStacks: signedIn };
    case 'email_invite':
      return { route: ['manage-companies'], validStacks: signedIn };
    case 'company_invite': {
      const linkId = parameters.deep_link_sub1;
      return isText(linkId) ? { route: ['create-company-profile', { linkId }], validStacks: signedIn } : undefined;
    }
    default:
      return undefined;
  }
}

/** The link in the address of a page. Addresses without the parameter open their screen by themselves. */
export function readPageAddress(url: string): DeepLink | undefined {
  const { searchParams } = parseUrl(url);
  return recogniseLink(searchParams.deep_link_value, searchParams);
}

/** The link in an address that the system hands to the phone app: the path names it. */
export function readAppAddress(url: string, hosts: readonly string[]): DeepLink | undefined {
  const ownScheme = /^ovanto:\/+/i;
  const { host, pathname, searchParams } = parseUrl(url.replace(ownScheme, 'https://localhost/'));
  if (!ownScheme.test(url) && !(host && hosts.includes(host.toLowerCase()))) return undefined;
  return recogniseLink(pathname.replace(/^\/|\/$/g, ''), searchParams);
}

/** What the attribution service found: the link itself, or an address. */
export function readAttribution(
  { deepLinkStatus, data }: AttributionLink,
  hosts: readonly string[],
): DeepLink | undefined {
  if (deepLinkStatus === 'NOT_FOUND' || !data) return undefined;
  const { deep_link_value: value, link } = data;
  if (value) return recogniseLink(value, data);
  return isText(link) ? readAppAddress(link, hosts) : undefined;
}

/** A link waits for a stack that has its screen; while the app still loads, no stack has any. */
export function acceptsLink(stack: NavigationStack, { validStacks }: DeepLink): boolean {
  if (!stack || stack === 'load') return false;
  return !validStacks || validStacks.includes(stack);
}

const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';
