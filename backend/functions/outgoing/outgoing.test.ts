import { generateKeyPairSync } from 'node:crypto';
import { mkdtempSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { App } from 'firebase-admin/app';
import type { MulticastMessage } from 'firebase-admin/messaging';
import { vi } from 'vitest';
import { startTestServer } from '../shared/testServer';
import { signedHeader } from './geocoding';
import { createMailer } from './mailer';

test('signs requests for a geocoding token', () => {
  const header = signedHeader('my-key', 's3cr+t/!', { grant_type: 'client_credentials' }, 'abc123', 1772611200);
  // From another implementation of OAuth 1.0.
  expect(header).toContain('oauth_signature="zmUxmdgP354nkaGFYVHeRDDI%2BlPR5qZWZRhKiEIgCs4%3D"');
});

test('hands a mail to the mail server, for one receiver and with its files', async () => {
  const lines: string[] = [];
  const server = createServer((socket) => {
    let inMessage = false;
    socket.write('220 ready\r\n');
    createInterface(socket).on('line', (line) => {
      lines.push(line);
      if (inMessage && line !== '.') return;
      inMessage = line === 'DATA';
      socket.write(line === 'DATA' ? '354 go on\r\n' : line === 'QUIT' ? '221 bye\r\n' : '250 ok\r\n');
    });
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = server.address();
  vi.stubEnv('SMTP_URL', `smtp://127.0.0.1:${typeof address === 'object' ? address?.port : ''}`);
  vi.stubEnv('MAIL_FROM', 'Ovanto <time@example.com>');

  const mail = { key: 'k1', kind: 'report', subject: 'Täglich\r\nBcc: all@example.com', text: 'Hours' };
  const file = { name: 'hours.csv', type: 'text/csv', data: Buffer.from([255, 254]) };
  await createMailer().send({ ...mail, to: 'ann@example.com', files: [file] });
  expect(lines.filter((line) => /^(MAIL|RCPT)/.test(line))).toEqual([
    'MAIL FROM:<time@example.com>',
    'RCPT TO:<ann@example.com>',
  ]);
  expect(lines).toContain('Message-ID: <k1@ovanto>');
  expect(lines).toContain('//4=');
  expect(lines.some((line) => line.startsWith('Bcc'))).toBe(false);

  lines.length = 0;
  await createMailer()
    .send({ ...mail, to: 'ann@example.com, bob@example.com' })
    .catch(() => undefined);
  expect(lines.filter((line) => line.startsWith('RCPT')).length).toBeLessThan(2);
  vi.unstubAllEnvs();
  server.close();
});

const google = vi.hoisted(() => vi.fn());
vi.mock('firebase-admin/messaging', () => ({
  getMessaging: (app: App) => ({ sendEachForMulticast: (push: MulticastMessage) => google(app.options, push.tokens) }),
}));

test("on a company's own server, phones get their pushes from the project of its service account", async () => {
  const server = await startTestServer();
  const { database } = await import('../shared/firebase');
  const { send } = await import('./outbox');
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const file = join(mkdtempSync(join(tmpdir(), 'ovanto-')), 'account.json');
  const { privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
  const private_key = privateKey.export({ type: 'pkcs8', format: 'pem' });
  writeFileSync(file, JSON.stringify({ project_id: 'acme', client_email: 'push@acme.test', private_key }));
  const answerTo = (token: string) => ({ error: token === 'fine' ? undefined : { code: `messaging/${token}` } });
  google.mockImplementation(async (_options, tokens: string[]) => ({ responses: tokens.map(answerTo) }));
  const gone = 'registration-token-not-registered';
  const devices = { browser: 'web-1', old: gone, phone: 'fine', tablet: 'third-party-auth-error' };
  await database.ref('DeviceTokens/ann').set(devices);
  const push = async (key: string) => {
    await send(key, { channel: 'push', kind: 'test', to: ['ann'], subject: key, body: '', data: {} });
    return (await database.ref('Pushes/ann/title').get()).val();
  };

  expect(await push('without')).toBe('without');
  expect(google).not.toHaveBeenCalled();
  vi.stubEnv('GOOGLE_APPLICATION_CREDENTIALS', file);
  expect(await push('with')).toBe('with');
  expect(google.mock.lastCall).toEqual([
    { credential: expect.objectContaining({ projectId: 'acme' }) },
    [gone, 'fine', 'third-party-auth-error'],
  ]);
  const { old: _old, ...left } = devices;
  expect((await database.ref('DeviceTokens/ann').get()).val()).toEqual(left);

  google.mockRejectedValue(new Error('offline'));
  expect([await push('offline'), await push('still offline')]).toEqual(['offline', 'still offline']);
  expect(log).toHaveBeenCalledTimes(2);
  // A lost packet is answered by nobody, and the events of a company wait for one another.
  google.mockReturnValue(new Promise(() => {}));
  expect(await push('unanswered')).toBe('unanswered');
  expect(await server.messages()).toHaveLength(5);
  log.mockRestore();
  vi.unstubAllEnvs();
  await server.stop();
});
