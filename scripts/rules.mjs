// Writes the access rules of the Realtime Database from their named conditions.
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { register } from 'tsx/esm/api';
import { root } from './setup.mjs';

register();
const { databaseRulesFile } = await import('../backend/rules/database.ts');
writeFileSync(join(root, 'backend/rules/database.rules.json'), databaseRulesFile);
