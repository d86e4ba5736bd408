import { isIP } from 'node:net';

/** What the server can be told from outside. Everything has a default for a start on one machine. */
export interface Settings {
  PORT: number;
  /** Only this machine can call unless this names another address, as 0.0.0.0 for the whole network. */
  HOST: string;
  /** Folder of the database file and the stored files. */
  DATA_DIR: string;
  /** Folder of the built web app, from the project's root. */
  WEB_DIR: string;
  /** The address that people open: links in e-mails begin with it. */
  WEB_URL: string;
  /** Proxies on other machines or in containers: addresses, or ranges as 10.0.0.0/8. */
  TRUSTED_PROXIES: readonly string[];
  /** Further origins whose pages may call, separated by commas. */
  ORIGINS: readonly string[];
  /** Mail server, as smtps://user:password@host. Without one, e-mails stay in the outbox. */
  SMTP_URL: string;
  /** Mail servers refuse most senders that do not belong to them. */
  MAIL_FROM: string;
  /** Ids of the accounts of the makers' developers. */
  DEVELOPER_IDS: readonly string[];
  /** Whether whoever signs up may found a company. Otherwise people get in by invitation only. */
  NEW_COMPANIES: boolean;
  /** Opens test builds. Without one, nobody gets in. */
  DEV_PASSCODE: string;
  HERE_KEY_ID: string;
  HERE_KEY_SECRET: string;
}

export function readSettings(environment: Readonly<Record<string, string | undefined>> = process.env): Settings {
  const text = (name: string, fallback = '') => environment[name]?.trim() || fallback;
  const list = (name: string) =>
    text(name)
      .split(',')
      .map((item) => item.trim())
      .filter(Boolean);

  const PORT = Number(text('PORT', '3000'));
  if (!Number.isInteger(PORT) || PORT < 0 || PORT > 65_535) throw new Error('PORT must be a number up to 65535.');
  const WEB_URL = text('WEB_URL', `http://localhost:${PORT}`).replace(/\/+$/, '');
  if (!/^https?:\/\//.test(WEB_URL) || !URL.canParse(WEB_URL))
    throw new Error('WEB_URL must be a full address, as https://time.example.com.');
  const TRUSTED_PROXIES = list('TRUSTED_PROXIES');
  if (!TRUSTED_PROXIES.every(isRange)) {
    throw new Error('TRUSTED_PROXIES must be addresses or ranges, as 172.17.0.1 or 10.0.0.0/8.');
  }

  const SMTP_URL = text('SMTP_URL');
  if (SMTP_URL && !isMailServer(SMTP_URL)) {
    throw new Error(
      'SMTP_URL must be as smtps://user:password@mail.example.com, with signs like @ and % written as %40 and %25.',
    );
  }

  const NEW_COMPANIES = text('NEW_COMPANIES', 'yes');
  if (!['yes', 'no'].includes(NEW_COMPANIES)) throw new Error('NEW_COMPANIES must be yes or no.');

  return {
    PORT,
    HOST: text('HOST', '127.0.0.1'),
    DATA_DIR: text('DATA_DIR', 'data'),
    WEB_DIR: text('WEB_DIR', 'dist'),
    WEB_URL,
    TRUSTED_PROXIES,
    ORIGINS: list('ORIGINS'),
    SMTP_URL,
    MAIL_FROM: text('MAIL_FROM', `Ovanto <${senderFor(SMTP_URL, WEB_URL)}>`),
    DEVELOPER_IDS: list('DEVELOPER_IDS'),
    NEW_COMPANIES: NEW_COMPANIES === 'yes',
    DEV_PASSCODE: text('DEV_PASSCODE'),
    HERE_KEY_ID: text('HERE_KEY_ID'),
    HERE_KEY_SECRET: text('HERE_KEY_SECRET'),
  };
}

/** A server cannot start with a setting that is wrong: says in one sentence which. */
export function settingsOrEnd(): Settings {
  try {
    return readSettings();
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exit(1);
  }
}

/** The address that the mail server knows by its sign-in, else one of the server that people open. */
function senderFor(smtpUrl: string, webUrl: string): string {
  const user = smtpUrl && decodeURIComponent(new URL(smtpUrl).username);
  return user.includes('@') ? user : `no-reply@${new URL(webUrl).hostname}`;
}

function isMailServer(text: string): boolean {
  try {
    const { protocol, hostname, username, password } = new URL(text);
    // Fails for a "%" that stands for itself.
    decodeURIComponent(username + password);
    return /^smtps?:$/.test(protocol) && hostname !== '';
  } catch {
    return false;
  }
}

function isRange(text: string): boolean {
  const [, address = '', length = '0'] = /^([^/]+)(?:\/(\d{1,3}))?$/.exec(text) ?? [];
  return isIP(address) > 0 && Number(length) <= (isIP(address) === 4 ? 32 : 128);
}
