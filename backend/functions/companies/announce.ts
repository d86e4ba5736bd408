import { LinkMessageTypes } from '@/domain/constants';
import { giveNotice } from '../outgoing/notices';
import { readAdmins } from './membership';

/** Tells the admins of a new member, whose joining must not fail with it. */
export async function announceMember(pin: string, uid: string, name: string): Promise<void> {
  const notice = {
    company: pin,
    title: 'New employee',
    body: `${name} has joined your company.`,
    data: { type: LinkMessageTypes.newEmployee },
  };
  try {
    const admins = (await readAdmins(pin)).filter((id) => id !== uid);
    await giveNotice(`joined-${pin}-${uid}-${Date.now()}`, notice, admins);
  } catch (error) {
    console.error(`The admins of ${pin} did not hear that ${uid} has joined.`, error);
  }
}
