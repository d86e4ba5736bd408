import type { Caller, DatabaseQuery, DatabaseRules, Json } from '../contracts';
import { allows, compile, type Evaluate, type Frame } from './compiler';
import { databaseLanguage } from './databaseLanguage';
import { parseExpression } from './parser';
import { isBranch, type Path, Snapshot, type State, stateAfter } from './snapshot';
import { lineIn, RuleFileError, Tokens } from './tokens';

interface Node {
  read?: Evaluate;
  write?: Evaluate;
  validate?: Evaluate;
  /** Whether anything here or below has a `.validate`. */
  validates: boolean;
  indexes: readonly string[];
  children: Map<string, Node>;
  /** The `$name` beside the named children. */
  other?: Node;
}

const COMMON = ['auth', 'now', 'root', 'data'];
const NAMES = {
  '.read': [...COMMON, 'query'],
  '.write': [...COMMON, 'newData'],
  '.validate': [...COMMON, 'newData'],
};
type Rule = keyof typeof NAMES;
const DATA = 3;
const NEW_DATA = 4;
/** `$names` follow behind the fixed ones, by depth. */
const FIXED = 5;

/** Reads database.rules.json. `file` is named in errors. */
export function databaseRules(text: string, file = 'database.rules.json'): DatabaseRules {
  const root = readFile(text, file);

  const descend = (node: Node | undefined, name: string, frame: Frame): Node | undefined => {
    const named = node?.children.get(name);
    frame.push(name);
    return named ?? node?.other;
  };

  /** A right that is granted above holds for everything below. */
  function granted(rule: 'read' | 'write', path: Path, frame: Frame, stored: State, next?: State): boolean {
    let node: Node | undefined = root;
    for (let depth = 0; node; depth++) {
      const evaluate = node[rule];
      if (evaluate) {
        const here = path.slice(0, depth);
        frame[DATA] = new Snapshot(stored, here);
        if (next) frame[NEW_DATA] = new Snapshot(next, here);
        if (allows(evaluate, frame)) return true;
      }
      const name = path[depth];
      if (name === undefined) return false;
      node = descend(node, name, frame);
    }
    return false;
  }

  /** Whatever exists after the write must be valid: the written values and the records around them. */
  function valid(node: Node | undefined, here: Path, written: Path, frame: Frame, stored: State, next: State): boolean {
    if (!node?.validates) return true;
    if (node.validate) {
      const data = new Snapshot(next, here);
      if (data.value() === null) return true;
      frame[DATA] = new Snapshot(stored, here);
      frame[NEW_DATA] = data;
      if (!allows(node.validate, frame)) return false;
    }
    const [step, ...rest] = written;
    return (step === undefined ? namesOf(next(here)) : [step]).every((name) => {
      const inner = [...frame];
      return valid(descend(node, name, inner), [...here, name], rest, inner, stored, next);
    });
  }

  return {
    read(path, caller, query, stored) {
      if (caller === 'admin') return true;
      return granted(
        'read',
        path,
        [identity(caller), Date.now(), new Snapshot(stored, []), null, window(query)],
        stored,
      );
    },
    write(changes, caller, stored, now) {
      if (caller === 'admin') return true;
      const next = stateAfter(changes, stored);
      const frame = () => [identity(caller), now, new Snapshot(stored, []), null, null];
      return changes.every(
        ([path]) => granted('write', path, frame(), stored, next) && valid(root, [], path, frame(), stored, next),
      );
    },
    indexes(path) {
      let node: Node | undefined = root;
      for (const name of path) node = descend(node, name, []);
      return node?.indexes ?? [];
    },
  };
}

function readFile(text: string, file: string): Node {
  const content = parseJson(text, file);
  const rules = isBranch(content) ? content.rules : undefined;
  if (rules === undefined || !isBranch(rules)) throw new RuleFileError(`${file}: expected an object with "rules"`);
  const line = lineIn(file, text);
  let position = 0;

  const compileRule = (rule: Rule, source: Json, variables: readonly (string | undefined)[]) => {
    // Rules come in the order of the file, so each is found behind the one before it.
    const at = Math.max(position, text.indexOf(JSON.stringify(source), position));
    position = at + 1;
    const tokens = new Tokens(String(source), () => `${line(at)} (${rule})`);
    const expression = parseExpression(tokens, 'pattern');
    if (tokens.current.kind !== 'end') tokens.fail(`unexpected "${tokens.current.text}"`);
    const names = new Map(NAMES[rule].map((name, index) => [name, index]));
    for (const [depth, name] of variables.entries()) if (name) names.set(name, FIXED + depth);
    const fail = (message: string) => tokens.fail(message);
    return compile(expression, { dialect: databaseLanguage, names, functions: () => undefined, fail });
  };

  const readNode = (content: Json, variables: readonly (string | undefined)[]): Node => {
    const node: Node = { validates: false, indexes: [], children: new Map() };
    if (!isBranch(content)) throw new RuleFileError(`${line(position)}: expected an object with rules`);
    for (const [key, value] of Object.entries(content)) {
      if (key === '.read') node.read = compileRule(key, value, variables);
      else if (key === '.write') node.write = compileRule(key, value, variables);
      else if (key === '.validate') node.validate = compileRule(key, value, variables);
      else if (key === '.indexOn') node.indexes = Array.isArray(value) ? value.map(String) : [String(value)];
      else if (key.startsWith('.')) throw new RuleFileError(`${line(position)}: unknown rule "${key}"`);
      else if (key.startsWith('$')) node.other = readNode(value, [...variables, key]);
      else node.children.set(key, readNode(value, [...variables, undefined]));
    }
    const inner = [...node.children.values(), ...(node.other ? [node.other] : [])];
    node.validates = node.validate !== undefined || inner.some((child) => child.validates);
    return node;
  };
  return readNode(rules, []);
}

function parseJson(text: string, file: string): Json {
  try {
    return JSON.parse(text);
  } catch (error) {
    throw new RuleFileError(`${file}: ${error instanceof Error ? error.message : error}`);
  }
}

const namesOf = (value: Json): string[] => (isBranch(value) ? Object.keys(value) : []);

function identity(caller: Exclude<Caller, 'admin'>) {
  return caller && { uid: caller.sub, token: caller, provider: caller.firebase.sign_in_provider };
}

/** The query as the rules know it. Without one, nothing is ordered or bounded. */
function window({ i: order, sp, ep, sn, en, l, vf }: DatabaseQuery = {}) {
  const exact = sp !== undefined && sp === ep && sn === en;
  return {
    orderByKey: order === '.key',
    orderByValue: order === '.value',
    orderByChild: order === undefined || order.startsWith('.') ? null : order,
    startAt: sp ?? null,
    endAt: ep ?? null,
    equalTo: exact ? sp : null,
    limitToFirst: vf === 'r' ? null : (l ?? null),
    limitToLast: vf === 'r' ? (l ?? null) : null,
  };
}
