/**
 * Keeps of the published emoji list what the picker reads, in the standard order and without the obsolete ones. Run it
 * after an update of that package: node scripts/generate-emoji.mjs
 */
import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';

const source = (file) => new URL(import.meta.resolve(`emoji-datasource/${file}`));

const entries = JSON.parse(readFileSync(source('emoji.json'), 'utf8'))
  .filter((entry) => entry.category && !entry.obsoleted_by)
  .sort((a, b) => a.sort_order - b.sort_order)
  .map(({ unified, short_names, category, added_in }) => JSON.stringify({ unified, short_names, category, added_in }));

writeFileSync('src/assets/emoji.json', `[\n${entries.join(',\n')}\n]\n`);
copyFileSync(source('LICENSE'), 'src/assets/emoji-LICENSE.txt');
