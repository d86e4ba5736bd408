import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { explainFailure } from './embeddedFirebase/failures';
import { openStore } from './embeddedFirebase/store';
import { findStrangers, type Strangers } from './embeddedFirebase/strangers';
import { settingsOrEnd } from './settings';

const LONGEST_LIST = 50;

const { DATA_DIR: folder, PORT: port, DEVELOPER_IDS } = settingsOrEnd();

function end(sentence: unknown): never {
  console.error(sentence);
  process.exit(1);
}

function describe({ companies, accounts }: Strangers): string {
  const lines = companies
    .slice(0, LONGEST_LIST)
    .map(({ id, name, email, people, days }) =>
      [id.padEnd(30), String(people).padStart(6), String(days).padStart(6), `  ${name}, ${email}`].join(''),
    )
    // Anybody can choose a name that would steer the terminal.
    .map((line) => line.replaceAll(/\p{C}/gu, ''));
  const rest = companies.length - lines.length;
  return [
    `${accounts} accounts belong to no company that works here.`,
    ...(lines.length > 0 ? [`\n${'Their companies'.padEnd(30)}people  days`, ...lines] : []),
    ...(rest > 0 ? [`and ${rest} more with fewer days`] : []),
    '',
    'npm run strangers keep <company> …   counts a company among those that work here',
    'npm run strangers remove             asks, and deletes all other accounts, companies and what they have stored',
    'npm run strangers remove yes         does so without asking',
  ].join('\n');
}

/** Nobody may be there, as in a script. */
async function isConfirmed(question: string): Promise<boolean> {
  if (!process.stdin.isTTY) return false;
  const terminal = createInterface(process.stdin, process.stdout);
  const answer = await new Promise<string>((resolve) => {
    terminal.once('close', () => resolve(''));
    terminal.question(question, resolve);
  });
  terminal.close();
  return answer.trim().toLowerCase() === 'yes';
}

async function run([order, ...companies]: readonly string[]): Promise<void> {
  if (!existsSync(join(folder, 'ovanto.sqlite'))) end(`There are no data in the folder ${folder}.`);
  const store = openStore(folder, end);
  const strangers = findStrangers(store, DEVELOPER_IDS);
  if (order === undefined) console.log(describe(strangers));
  else if (order === 'keep' && companies.length > 0) {
    if (!(await strangers.vouch(companies))) end('Not all of these are in the list; nothing was changed.');
    console.log('Done.');
  } else if (order === 'remove' && ['', 'yes'].includes(companies.join(' '))) {
    const all = `${strangers.accounts} accounts and ${strangers.companies.length} companies`;
    const isSure = companies.length > 0 || (await isConfirmed(`Delete ${all} for good? Type yes: `));
    if (!isSure) end('Nothing was deleted. To delete without a question: npm run strangers remove yes');
    await strangers.remove();
    console.log(`${all} are deleted.`);
  } else end('Known are: npm run strangers, npm run strangers keep <company> …, npm run strangers remove');
  store.close();
}

run(process.argv.slice(2)).catch((error: unknown) => end(explainFailure(error, { port, folder }) ?? error));
