import {
  allows,
  compile,
  type Dialect,
  type Evaluate,
  type Frame,
  refuse,
  type RuleFunction,
  type Scope,
} from './compiler';
import { documentLanguage } from './documentLanguage';
import { type Block, type Declaration, readRuleFile, type Segment } from './ruleFile';
import { lineIn, Tokens } from './tokens';

/** A part of the path that a query leaves open. */
export const ANY = Symbol('any');
type PathPart = string | typeof ANY;
/** Frames begin with the values of the service's own names; those that the paths name are added. */
export type Permits = (path: readonly PathPart[], method: string, frame: Frame) => boolean;

/** The cloud evaluates no more for one document, so the same holds here. */
const MOST_EXPRESSIONS = 1000;
let evaluated = 0;
const dialect: Dialect = {
  ...documentLanguage,
  count() {
    if (++evaluated > MOST_EXPRESSIONS) refuse();
  },
};

interface Match {
  path: readonly Segment[];
  permissions: readonly { methods: readonly string[]; condition: Evaluate }[];
  matches: readonly Match[];
}

interface Surroundings {
  names: ReadonlyMap<string, number>;
  /** Length of the frame so far. */
  size: number;
  functions: Scope['functions'];
  fail: Scope['fail'];
}

export function serviceRules(
  text: string,
  file: string,
  service: string,
  names: readonly string[],
  functions: Readonly<Record<string, RuleFunction>>,
): Permits {
  const tokens = new Tokens(text, lineIn(file, text));
  const root = prepare(readRuleFile(tokens, service), {
    names: new Map(names.map((name, place) => [name, place])),
    size: names.length,
    functions: (name) => (Object.hasOwn(functions, name) ? functions[name] : undefined),
    fail: (message, at) => tokens.fail(message, at),
  });
  return (path, method, frame) => {
    evaluated = 0;
    return permits(root, path, method, frame);
  };
}

function permits(match: Match, path: readonly PathPart[], method: string, outer: Frame): boolean {
  const found: Frame = [];
  let depth = 0;
  for (const { kind, text } of match.path) {
    if (kind === 'rest') {
      const rest = path.slice(depth);
      found.push(rest.includes(ANY) ? undefined : rest.join('/'));
      depth = path.length;
      continue;
    }
    const part = path[depth++];
    if (part === undefined || (kind === 'fixed' && part !== text)) return false;
    if (kind === 'name') found.push(part === ANY ? undefined : part);
  }
  const frame = [...outer, ...found];
  const below = path.slice(depth);
  const here = ({ methods, condition }: Match['permissions'][number]) =>
    below.length === 0 && methods.includes(method) && allows(condition, frame);
  return match.permissions.some(here) || match.matches.some((inner) => permits(inner, below, method, frame));
}

function prepare(block: Block, outer: Surroundings): Match {
  const names = new Map(outer.names);
  let { size } = outer;
  for (const { kind, text } of block.path) if (kind !== 'fixed') names.set(text, size++);

  const ready = new Map<string, RuleFunction>();
  const begun = new Set<string>();
  const functions = (name: string): RuleFunction | undefined => {
    const declaration = block.functions.get(name);
    if (!declaration) return outer.functions(name);
    const known = ready.get(name);
    if (known) return known;
    if (begun.has(name)) outer.fail(`"${name}" calls itself`, declaration.at);
    begun.add(name);
    const prepared = prepareFunction(declaration, here);
    ready.set(name, prepared);
    return prepared;
  };
  const here: Surroundings = { names, size, functions, fail: outer.fail };

  for (const name of block.functions.keys()) functions(name);
  return {
    path: block.path,
    permissions: block.permissions.map(({ methods, condition }) => ({
      methods,
      condition: compile(condition, { ...here, dialect }),
    })),
    matches: block.blocks.map((inner) => prepare(inner, here)),
  };
}

function prepareFunction({ inputs, values, result }: Declaration, outer: Surroundings): RuleFunction {
  const names = new Map(outer.names);
  const scope: Scope = { ...outer, names, dialect };
  let { size } = outer;
  for (const name of inputs) names.set(name, size++);
  const steps = values.map(([name, value]) => {
    const step = compile(value, scope);
    names.set(name, size++);
    return step;
  });
  const answer = compile(result, scope);
  return {
    inputs: inputs.length,
    run(caller, given) {
      const frame = [...caller.slice(0, outer.size), ...given];
      for (const step of steps) frame.push(step(frame));
      return answer(frame);
    },
  };
}
