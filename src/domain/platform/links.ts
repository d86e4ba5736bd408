import { VerificationModes } from '../constants';

export interface ParsedUrl {
  /** Null when the text is no web address. */
  host: string | null;
  pathname: string;
  /** Not decoded; a later pair replaces an earlier one. */
  searchParams: Record<string, string>;
}

/** Reads links of any scheme, which the platforms' own parsers do not agree on. */
export function parseUrl(url: string): ParsedUrl {
  const [, host = null, pathname = '/'] = /^https?:\/\/([^/:?#]*)(\/[^?#]*)?/i.exec(url) ?? [];
  const pairs = [...url.matchAll(/[?&]([^=&#]+)=([^&#]*)/g)].map(([, key = '', value = '']) => [key, value]);
  return { host, pathname, searchParams: Object.fromEntries(pairs) };
}

export function constructWebUrl(url: string): string {
  if (url.startsWith('https')) return url;
  return `https://${url.startsWith('http://') ? url.slice('http://'.length) : url}`;
}

/** Where a link on a page inside the app leads: to a page, or to another app. Any other could reach into the phone. */
export function followPageLink(link: string): { page?: string; app?: string } {
  if (/^(https?|about):/i.test(link)) return { page: link };
  if (/^(tel|mailto|geo|sms|market|itms-appss?):/i.test(link)) return { app: link };
  // Android's links to an app of its own. Most name a page for phones without it, which does not ask for the app again.
  const [, address, details = ''] = /^intent:(\/\/.*)#Intent;(.*)$/i.exec(link) ?? [];
  const [, fallback = ''] = /(?:^|;)S\.browser_fallback_url=([^;]*)/.exec(details) ?? [];
  const instead = decode(fallback);
  if (/^https?:/.test(instead)) return { page: instead };
  const [, scheme] = /(?:^|;)scheme=(https?);/.exec(details) ?? [];
  return scheme ? { page: `${scheme}:${address}` } : {};
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    // A page can write anything.
    return '';
  }
}

export function isValidEmail(text: string): boolean {
  return /^[\w+-]+(\.[\w-]+)*@[a-z\d-]+(\.[a-z\d-]+)*\.[a-z]{2,}$/i.test(text);
}

/** Whether the server mails to it: exactly one address, in any form that people have. */
export function isMailAddress(text: string): boolean {
  return /^[\w.!#$%&'*+/=?^`{|}~-]+@[\p{L}\d-]+(\.[\p{L}\d-]+)+$/u.test(text);
}

/** Whether an e-mail action link names something that the app can do. */
export function isValidVerificationMode(mode: unknown): mode is VerificationModes {
  return Object.values(VerificationModes).some((valid) => valid === mode);
}
