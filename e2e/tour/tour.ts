/**
 * Opens every route of the demo company in every role, width and language, tells what is wrong and takes pictures.
 * npx tsx e2e/tour/tour.ts [route …] [--roles owner,admin,employee,developer,visitor] [--widths 390,1440]
 *   [--languages en,de,ar] [--out .cache/tour] [--list]
 */
import { appendFileSync, readFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { initTranslations, t } from '@/i18n';
import { openBrowser } from '../browser';
import { DESKTOP, PHONE, signIn } from '../demo';
import { cast, idOf, isRole, startCompany, type Role } from './company';
import { inspect } from './inspect';
import { makeSheets, type Picture } from './sheets';
import { stops, type Stop, type Visit } from './stops';
import { watch, type Watch } from './watch';

const MEMBERS: Role[] = ['owner', 'admin', 'employee'];

const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    roles: { type: 'string', default: Object.keys(cast).join() },
    widths: { type: 'string', default: '390,1440' },
    languages: { type: 'string', default: 'en,de,ar' },
    out: { type: 'string', default: '.cache/tour' },
    list: { type: 'boolean' },
  },
});
const allStops: [string, Stop][] = Object.entries(stops);
const unknown = [
  ...positionals.filter((name) => !(name in stops)),
  ...options.roles.split(',').filter((role) => !isRole(role)),
];
if (unknown.length > 0) throw new Error(`Neither a route nor a role: ${unknown.join(', ')}`);
const chosen = allStops.filter(([name]) => positionals.length === 0 || positionals.includes(name));
const stopsOf = (role: Role) => chosen.filter(([, { skip, roles = MEMBERS }]) => !skip && roles.includes(role));
const roles = options.roles
  .split(',')
  .filter(isRole)
  .filter((role) => stopsOf(role).length > 0);

const pictures = new Map<string, Picture[]>();
/** Who was turned away from a route at a width is not sent there in the other languages. */
const turnedAway = new Set<string>();
let problems = 0;

if (options.list) for (const [name, { skip }] of chosen) console.log(skip ? `${name} (skipped: ${skip})` : name);
else await tour();

async function tour(): Promise<void> {
  mkdirSync(`${options.out}/pictures`, { recursive: true });
  writeFileSync(`${options.out}/report.txt`, '');
  for (const [name, { skip }] of chosen) if (skip) tell(`${name}: skipped, ${skip}`);
  const system = await startCompany();
  const browser = await openBrowser();
  try {
    for (const role of roles) {
      for (const width of options.widths.split(',').map(Number)) {
        for (const locale of options.languages.split(',')) {
          const left = stopsOf(role).filter(([name]) => !turnedAway.has(`${name} ${role} ${width}`));
          if (left.length === 0) continue;
          const viewport = { width, height: (width < 600 ? PHONE : DESKTOP).height };
          const page = await browser.newPage({ viewport, locale, baseURL: system.url });
          page.setDefaultTimeout(60_000);
          await initTranslations({ en: readTable('en'), [locale]: readTable(locale) }, locale);
          await walk({ page, url: system.url, userId: idOf(role), t }, { role, width, locale }, left);
          await page.close();
        }
      }
    }
    for (const [name, taken] of pictures) await makeSheets(browser, `${options.out}/${name}`, taken);
  } finally {
    await browser.close();
    await system.stop();
  }
  tell(`${problems} findings. The report and the sheets are in ${options.out}.`);
  // The Firebase SDK leaves timers behind.
  process.exit(problems > 0 ? 1 : 0);
}

interface Guise {
  role: Role;
  width: number;
  locale: string;
}

async function walk(visit: Visit, guise: Guise, route: [string, Stop][]): Promise<void> {
  const watching = await watch(visit.page);
  const step = async (name: string, act: (findings: string[]) => Promise<string>) => {
    const [start, findings] = [Date.now(), Array<string>()];
    const outcome = await act(findings).catch((error: unknown) => void findings.push(`broke off: ${error}`));
    const found = new Set([...findings, ...watching.take()].map((text) => text.replace(/\s+/g, ' ').slice(0, 400)));
    problems += found.size;
    const seconds = ((Date.now() - start) / 1000).toFixed(1);
    const head = `${name} ${guise.role} ${guise.width} ${guise.locale}: ${outcome ?? 'failed'} (${seconds} s)`;
    tell([head, ...found].join('\n  ! '));
    return outcome !== undefined;
  };
  const enter = async () => {
    await signIn(visit.page, cast[guise.role]);
    await watching.settle();
    return addressOf(visit);
  };
  if (cast[guise.role] && !(await step('sign-in', enter))) return;
  for (const [name, stop] of route) {
    await step(name, (findings) =>
      look(name, stop, visit, guise, watching, findings).finally(() => stop.after?.(visit)),
    );
  }
}

/** Returns where it ended. */
async function look(name: string, stop: Stop, visit: Visit, guise: Guise, { settle }: Watch, findings: string[]) {
  const { page } = visit;
  const { role, width, locale } = guise;
  const path = `/${stop.path ?? name}`;
  const query = new URLSearchParams();
  for (const [key, value] of Object.entries((await stop.params?.(visit)) ?? {})) query.set(key, value ?? '');
  await stop.before?.(visit);
  await page.goto(query.size > 0 ? `${path}?${query}` : path);
  await settle();
  if (new URL(page.url()).pathname !== path) {
    turnedAway.add(`${name} ${role} ${width}`);
    return `turned away to ${addressOf(visit)}`;
  }
  if (stop.lead) {
    await stop.lead(visit).then(settle);
    if (addressOf(visit) === path) return `nothing on ${path} leads there`;
  }

  const address = addressOf(visit);
  const file = `${options.out}/pictures/${name}-${role}-${width}-${locale}.png`;
  await page.mouse.move(0, 0);
  await page.screenshot({ path: file });
  pictures.set(name, [...(pictures.get(name) ?? []), { file, width, caption: `${name}: ${role}, ${locale}` }]);
  findings.push(...(await inspect(page)));

  await page.reload();
  await settle();
  if (addressOf(visit) === address) return address;
  // What only a press leads to cannot be reloaded.
  if (!stop.lead) findings.push('a reload leads elsewhere');
  return `${address}, reloaded ${addressOf(visit)}`;
}

function addressOf({ page, url }: Visit): string {
  return page.url().slice(url.length);
}

function readTable(language: string) {
  return JSON.parse(readFileSync(new URL(`../../src/i18n/tables/${language}.json`, import.meta.url), 'utf8'));
}

function tell(text: string): void {
  console.log(text);
  appendFileSync(`${options.out}/report.txt`, `${text}\n`);
}
