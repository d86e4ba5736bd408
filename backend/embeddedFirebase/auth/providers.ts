import { isRecord, parseJson } from '../http';
import { signInMethods, type Account, type Provider } from './accounts';
import { refusal } from './refusal';
import {
  describeAccount,
  endSignIns,
  limitAddress,
  readText,
  signIn,
  type AuthService,
  type Operation,
} from './service';

const KNOWN = ['google.com', 'apple.com'];

/**
 * Without the real services there are no signed credentials: the page offers made-up accounts, and the credential is
 * their plain JSON {"sub", "email", "name", "email_verified"}. That proves nothing, so it works on a test machine only.
 */
export const signInWithIdp: Operation = async (service, body, address) => {
  limitAddress(address);
  const form = new URLSearchParams(readText(body, 'postBody', 16_384));
  const providerId = form.get('providerId') ?? '';
  if (!service.testAccounts || !KNOWN.includes(providerId) || body.idToken !== undefined) {
    throw refusal('OPERATION_NOT_ALLOWED');
  }
  const credential = form.get('id_token') ?? '';
  const { emailVerified, ...person } = readPerson(credential);
  const provider: Provider = { providerId, ...person };

  const known = service.accounts.byProvider(providerId, person.rawId);
  // The SDK takes USER_NOT_FOUND for the end of the present sign-in, and signs out.
  if (!known && body.autoCreate === false) throw refusal('EMAIL_NOT_FOUND');
  const sameEmail = known || !person.email ? undefined : service.accounts.byEmail(person.email);
  if (sameEmail && !emailVerified) {
    return { needConfirmation: true, email: person.email, providerId, verifiedProvider: signInMethods(sameEmail) };
  }
  const { email, displayName } = person;
  const account =
    known ??
    (sameEmail
      ? await link(service, sameEmail, provider)
      : await service.accounts.create({ email, emailVerified, displayName, providers: [provider] }));
  return {
    ...describeAccount(account),
    ...(await signIn(service, account, providerId)),
    providerId,
    federatedId: person.rawId,
    isNewUser: !known && !sameEmail,
    rawUserInfo: JSON.stringify({ id: person.rawId, name: person.displayName, email: person.email }),
    oauthIdToken: credential,
  };
};

interface Person extends Omit<Provider, 'providerId'> {
  emailVerified: boolean;
}

function readPerson(credential: string): Person {
  const person = credential.startsWith('{') ? parseJson(credential) : undefined;
  if (!isRecord(person)) throw refusal('INVALID_IDP_RESPONSE', 'The credential is no test account.');
  const rawId = readText(person, 'sub');
  if (!rawId) throw refusal('INVALID_IDP_RESPONSE', 'The credential has no "sub".');
  return {
    rawId,
    email: readText(person, 'email')?.toLowerCase(),
    displayName: readText(person, 'name'),
    emailVerified: person.email_verified !== false,
  };
}

/** The provider vouches for the address. Whoever set a password without ever proving it may be somebody else. */
function link(service: AuthService, account: Account, provider: Provider): Promise<Account> {
  return service.accounts.change(account.id, {
    emailVerified: true,
    providers: [...account.providers, provider],
    ...(account.emailVerified ? {} : { passwordHash: undefined, ...endSignIns(service, account) }),
  });
}
