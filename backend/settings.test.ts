import { readSettings } from './settings';

test.each([
  ['PORT', '80800'],
  ['WEB_URL', 'time.example.com:3000'],
  ['TRUSTED_PROXIES', '10.0.0.0/8, proxy'],
  ['TRUSTED_PROXIES', '10.0.0.0/33'],
  ['NEW_COMPANIES', 'none'],
  ['SMTP_URL', 'mail.example.com:587'],
  ['SMTP_URL', 'https://mail.example.com'],
  ['SMTP_URL', 'smtp://time@example.com:p%w@mail.example.com'],
])('a start refuses %s=%s, and says the form', (name, value) => {
  expect(() => readSettings({ [name]: value })).toThrow(`${name} must be`);
});

test.each([
  ['smtps://time%40example.com:secret@mail.example.com', 'time@example.com'],
  ['smtp://mail.example.com:587', 'no-reply@hours.example.com'],
])('mails through %s come from %s', (SMTP_URL, sender) => {
  expect(readSettings({ SMTP_URL, WEB_URL: 'https://hours.example.com' }).MAIL_FROM).toBe(`Ovanto <${sender}>`);
});
