import { createServer } from 'node:net';
import { createInterface } from 'node:readline';
import { vi } from 'vitest';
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
