/*
 * Sends mailings from one company's owner and compares the status and the recipients for each
 * group. One company is made inactive by its date, and the caller becomes a developer halfway
 * through.
 */
import { vi } from 'vitest';
import { DAY_MS } from '@/domain/dates/dates';
import { post } from '../documents/testDocuments';
import { startTestServer } from '../shared/testServer';
import { found } from './testCompany';

test('developers write to the owners of active, inactive or all companies, once', async () => {
  const server = await startTestServer();
  const { database } = await import('../shared/firebase');
  const [busy, idle] = [await found(server.connect), await found(server.connect)];
  // Just beyond the limit of 7 days.
  await database.ref(`Analytics/${idle.pin}/lastActive`).set(new Date(Date.now() - 7.1 * DAY_MS).toISOString());
  // Gives the status, then the sorted addresses of all mails so far with this subject.
  const write = async (sendOption: string, subject = sendOption) => {
    const { status } = await post(server.url, busy.owner.auth, 'admin/emailCompanies', {
      subject,
      message: 'Hi',
      sendOption,
    });
    const mails = (await server.messages()).filter((mail) => mail.subject === subject);
    return [status, ...mails.map(({ to }) => to).sort()];
  };

  expect(await write('all')).toEqual([403]);
  vi.stubEnv('DEVELOPER_IDS', busy.pin);
  expect(await write('active')).toEqual([200, busy.owner.email]);
  expect(await write('inactive')).toEqual([200, idle.owner.email]);
  // Repeats the subject and text of the 'active' mailing, so the busy owner still has one mail,
  // not two.
  expect(await write('all', 'active')).toEqual([200, ...[busy.owner.email, idle.owner.email].sort()]);
  expect([await write('some'), await write('all', ' ')]).toEqual([[400], [400]]);
  vi.unstubAllEnvs();
  await server.stop();
});
