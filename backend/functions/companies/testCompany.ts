import { get, ref } from 'firebase/database';
import { httpsCallable } from 'firebase/functions';
import type { Client } from '../../embeddedFirebase/suite/types';

/** The answer, or the reason of the refusal. */
export const call = ({ functions }: Client, name: string, data?: unknown): Promise<unknown> =>
  httpsCallable(
    functions,
    name,
  )(data).then(
    (result) => result.data,
    ({ details }: { details?: { code: string } }) => details?.code,
  );

export const read = async ({ database }: Client, path: string): Promise<unknown> =>
  (await get(ref(database, path))).val();

/** A new company of a new owner. */
export async function found(connect: () => Promise<Client>) {
  const owner = await connect();
  const pin = owner.uid;
  const company = { pin, owner: pin, name: 'Acme', ownerWage: '50', initDate: 'Mon', logo: null, openJobAccess: true };
  expect(await call(owner, 'addCompany', company)).toBeNull();
  return { owner, pin, company };
}

/** A new person who has accepted the company's link. */
export async function join(connect: () => Promise<Client>, owner: Client): Promise<Client> {
  const person = await connect();
  const linkId = await linkOf(owner);
  expect(await call(person, 'acceptCompanyInviteLink', { linkId, name: 'Ann' })).toMatchObject({ pin: owner.uid });
  return person;
}

export async function linkOf(owner: Client): Promise<string> {
  const { data } = await httpsCallable<string, { uid: string }>(owner.functions, 'createCompanyInviteLink')(owner.uid);
  return data.uid;
}
