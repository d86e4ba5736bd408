import { type Expression, parseExpression } from './parser';
import type { Tokens } from './tokens';

/** One `match` block as it is written. */
export interface Block {
  path: Segment[];
  permissions: { methods: readonly string[]; condition: Expression }[];
  functions: Map<string, Declaration>;
  blocks: Block[];
}

export interface Segment {
  /** A fixed name, or the variable that takes the name found here. */
  text: string;
  kind: 'fixed' | 'name' | 'rest';
}

export interface Declaration {
  inputs: string[];
  values: [name: string, value: Expression][];
  result: Expression;
  at: number;
}

const SINGLE_METHODS = ['get', 'list', 'create', 'update', 'delete'];
const METHODS = new Map([
  ['read', ['get', 'list']],
  ['write', ['create', 'update', 'delete']],
  ...SINGLE_METHODS.map((method): [string, string[]] => [method, [method]]),
]);

/** Reads firestore.rules or storage.rules; `service` is the one that it must be for. */
export function readRuleFile(tokens: Tokens, service: string): Block {
  if (tokens.take('rules_version')) {
    tokens.expect('=');
    const { at } = tokens.current;
    if (tokens.text() !== '2') tokens.fail('only rules_version 2 is known', at);
    tokens.expect(';');
  }
  tokens.expect('service');
  for (const [index, word] of service.split('.').entries()) {
    if (index > 0) tokens.expect('.');
    tokens.expect(word);
  }
  const root = readBlock(tokens, []);
  if (tokens.current.kind !== 'end') tokens.fail(`unexpected "${tokens.current.text}"`);
  return root;
}

function readBlock(tokens: Tokens, path: Segment[]): Block {
  const block: Block = { path, permissions: [], functions: new Map(), blocks: [] };
  tokens.expect('{');
  while (!tokens.take('}')) {
    if (tokens.take('match')) block.blocks.push(readBlock(tokens, readPath(tokens)));
    else if (tokens.take('allow')) block.permissions.push(readPermission(tokens));
    else if (tokens.take('function')) block.functions.set(tokens.current.text, readFunction(tokens));
    else tokens.fail(`expected "match", "allow" or "function" before "${tokens.current.text}"`);
  }
  return block;
}

function readPath(tokens: Tokens): Segment[] {
  const path: Segment[] = [];
  while (tokens.take('/')) {
    if (path.at(-1)?.kind === 'rest') tokens.fail('nothing can follow a part with "**"');
    if (!tokens.take('{')) {
      path.push({ kind: 'fixed', text: tokens.name() });
      continue;
    }
    const text = tokens.name();
    const rest = tokens.take('=');
    if (rest) tokens.expect('**');
    tokens.expect('}');
    path.push({ kind: rest ? 'rest' : 'name', text });
  }
  return path.length > 0 ? path : tokens.fail('expected a path');
}

function readPermission(tokens: Tokens): Block['permissions'][number] {
  const methods: string[] = [];
  do {
    const { at } = tokens.current;
    const name = tokens.name();
    methods.push(...(METHODS.get(name) ?? tokens.fail(`unknown method "${name}"`, at)));
  } while (tokens.take(','));
  let condition: Expression = { kind: 'constant', value: true };
  if (tokens.take(':')) {
    tokens.expect('if');
    condition = parseExpression(tokens, 'path');
  }
  tokens.expect(';');
  return { methods, condition };
}

function readFunction(tokens: Tokens): Declaration {
  const { at } = tokens.current;
  tokens.name();
  const inputs: string[] = [];
  tokens.expect('(');
  while (!tokens.take(')')) {
    if (inputs.length > 0) tokens.expect(',');
    inputs.push(tokens.name());
  }
  tokens.expect('{');
  const values: Declaration['values'] = [];
  while (tokens.take('let')) {
    const name = tokens.name();
    tokens.expect('=');
    values.push([name, parseExpression(tokens, 'path')]);
    tokens.expect(';');
  }
  tokens.expect('return');
  const result = parseExpression(tokens, 'path');
  tokens.expect(';');
  tokens.expect('}');
  return { inputs, values, result, at };
}
