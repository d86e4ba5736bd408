import { isRecord, parseJson } from '../http';
import type { Account } from './accounts';
import { createActionCode } from './actions';
import { hashPassword } from './passwords';
import { readNames, removeAccount } from './profile';
import { refusal } from './refusal';
import { describeAccount, endSignIns, readEmail, readText, type AuthService, type Body } from './service';
import { readPassword } from './signIn';

type AdminOperation = (service: AuthService, body: Body) => Promise<object>;

/** What the server's own functions may do with any account, by the names of firebase-admin's calls. */
const operations: Record<string, AdminOperation> = {
  async create(service, body) {
    const account = await service.accounts.create({
      id: readText(body, 'localId', 128),
      ...(await readChanges(body)),
    });
    return { localId: account.id };
  },
  async lookup({ accounts }, body) {
    const found = [...texts(body.localId).map(accounts.get), ...texts(body.email).map(accounts.byEmail)];
    const users = found.filter((account) => account !== undefined).map(describeAccount);
    return users.length > 0 ? { users } : {};
  },
  async batchGet({ accounts }) {
    return { users: accounts.list().map(describeAccount) };
  },
  async update(service, body) {
    const id = readText(body, 'localId') ?? '';
    const changes = await readChanges(body);
    const account = service.accounts.get(id);
    if (!account) throw refusal('USER_NOT_FOUND');
    if (changes.passwordHash || changes.disabled || body.validSince) {
      Object.assign(changes, endSignIns(service, account));
    }
    const dropped = texts(body.deleteProvider);
    if (dropped.length > 0) changes.providers = account.providers.filter((one) => !dropped.includes(one.providerId));
    return describeAccount(await service.accounts.change(id, changes));
  },
  async delete(service, body) {
    await removeAccount(service, readText(body, 'localId') ?? '');
    return {};
  },
  async sendOobCode(service, body) {
    const account = service.accounts.byEmail(readEmail(body));
    if (!account) throw refusal('EMAIL_NOT_FOUND');
    const mail = await createActionCode(service, account, body);
    if (!body.returnOobLink) service.sendMail(mail);
    return { email: account.email, oobCode: mail.code, oobLink: service.actionLink(mail.code) };
  },
};

export const adminOperations = new Map(Object.entries(operations));

async function readChanges(body: Body): Promise<Partial<Account>> {
  const changes = readNames(body);
  if (body.email !== undefined) changes.email = readEmail(body);
  if (body.password !== undefined) changes.passwordHash = await hashPassword(readPassword(body));
  if (typeof body.emailVerified === 'boolean') changes.emailVerified = body.emailVerified;
  if (typeof body.disableUser === 'boolean') changes.disabled = body.disableUser;
  const claims = readText(body, 'customAttributes');
  if (claims !== undefined) {
    const parsed = parseJson(claims);
    if (!isRecord(parsed)) throw refusal('INVALID_CLAIMS');
    changes.claims = parsed;
  }
  return changes;
}

function texts(value: unknown): string[] {
  return Array.isArray(value) ? value.filter((item) => typeof item === 'string') : [];
}
