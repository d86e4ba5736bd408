import type { Expression } from './parser';
import { quickPattern } from './pattern';

/** The values that names stand for, each in the place that its scope gives it. */
export type Frame = unknown[];
export type Evaluate = (frame: Frame) => unknown;

/** What sets one rule language apart from the other. */
export interface Dialect {
  /** Whether a side of && or || that fails leaves the answer to the other side. */
  lenient: boolean;
  /** Whether `matches` must cover the whole text. */
  matchesWhole: boolean;
  /** Called for every expression that is evaluated. */
  count?(): void;
  number(text: string): unknown;
  member(of: unknown, name: string): unknown;
  element(of: unknown, key: unknown): unknown;
  path(parts: readonly unknown[]): unknown;
  map(entries: readonly (readonly [name: string, value: unknown])[]): unknown;
  operators: Readonly<Record<string, (left: unknown, right: unknown) => unknown>>;
  methods: Readonly<Record<string, (self: unknown, ...inputs: unknown[]) => unknown>>;
  types: Readonly<Record<string, (value: unknown) => boolean>>;
  /** All members of some names, so that a misspelt one is found at start. */
  members: Readonly<Record<string, readonly string[]>>;
}

export interface Scope {
  dialect: Dialect;
  /** Places in the frame. */
  names: ReadonlyMap<string, number>;
  /** Functions see the frame of their caller. */
  functions: (name: string) => RuleFunction | undefined;
  fail(message: string, at: number): never;
}

export interface RuleFunction {
  inputs: number;
  run(frame: Frame, inputs: readonly unknown[]): unknown;
}

const refusal = new Error('The rule has no answer here.');

/** Ends the evaluation. One object for all: errors are frequent here, and each stack trace would cost microseconds. */
export function refuse(): never {
  throw refusal;
}

/** A rule that fails or gives anything but true denies. */
export function allows(rule: Evaluate, frame: Frame): boolean {
  try {
    return rule(frame) === true;
  } catch {
    return false;
  }
}

/** Turns an expression into a function. Every name, method and operator in it must be known. */
export function compile(expression: Expression, scope: Scope): Evaluate {
  const evaluate = prepare(expression, scope);
  const { count } = scope.dialect;
  if (!count) return evaluate;
  return (frame) => {
    count();
    return evaluate(frame);
  };
}

function prepare(expression: Expression, scope: Scope): Evaluate {
  const { dialect, fail } = scope;
  const inner = (part: Expression) => compile(part, scope);

  switch (expression.kind) {
    case 'constant': {
      const { value } = expression;
      return () => value;
    }
    case 'number': {
      const value = dialect.number(expression.text);
      return () => value;
    }
    case 'name': {
      const place = scope.names.get(expression.name) ?? fail(`unknown name "${expression.name}"`, expression.at);
      return (frame) => (frame[place] === undefined ? refuse() : frame[place]);
    }
    case 'list': {
      const items = expression.items.map(inner);
      return (frame) => items.map((item) => item(frame));
    }
    case 'map': {
      const entries = expression.entries.map(([name, value]) => [name, inner(value)] as const);
      return (frame) => dialect.map(entries.map(([name, value]) => [name, value(frame)]));
    }
    case 'path': {
      const parts = expression.parts.map(inner);
      return (frame) => dialect.path(parts.map((part) => part(frame)));
    }
    case 'member':
      return member(expression, scope);
    case 'element': {
      const [of, key] = [inner(expression.of), inner(expression.key)];
      return (frame) => dialect.element(of(frame), key(frame));
    }
    case 'call':
      return expression.name === 'matches' ? match(expression, scope) : call(expression, scope);
    case 'pattern':
      return fail('a regular expression can only be used with "matches"', expression.at);
    case 'not': {
      const of = inner(expression.of);
      return (frame) => !truth(of(frame));
    }
    case 'minus':
      return inner({ kind: 'operation', sign: '-', left: { kind: 'number', text: '0' }, right: expression.of, at: 0 });
    case 'type': {
      const of = inner(expression.of);
      const test = own(dialect.types, expression.name) ?? fail(`unknown type "${expression.name}"`, expression.at);
      return (frame) => test(of(frame));
    }
    case 'choice': {
      const [condition, yes, no] = [inner(expression.condition), inner(expression.yes), inner(expression.no)];
      return (frame) => (truth(condition(frame)) ? yes(frame) : no(frame));
    }
    case 'operation':
      return operation(expression, scope);
  }
}

type Part<Kind extends Expression['kind']> = Extract<Expression, { kind: Kind }>;

function member({ of, name, at }: Part<'member'>, scope: Scope): Evaluate {
  const known = of.kind === 'name' ? own(scope.dialect.members, of.name) : undefined;
  if (known && !known.includes(name)) scope.fail(`unknown name "${name}"`, at);
  const value = compile(of, scope);
  return (frame) => scope.dialect.member(value(frame), name);
}

function call({ of, name, inputs, at }: Part<'call'>, scope: Scope): Evaluate {
  const values = inputs.map((input) => compile(input, scope));
  const count = (wanted: number) => {
    if (values.length !== wanted) scope.fail(`"${name}" takes ${wanted} values, not ${values.length}`, at);
  };
  // Storage rules read documents through `firestore.get(…)`, a function rather than a method.
  const fullName = of === undefined ? name : of.kind === 'name' ? `${of.name}.${name}` : undefined;
  const action = fullName === undefined ? undefined : scope.functions(fullName);
  if (action) {
    count(action.inputs);
    return (frame) =>
      action.run(
        frame,
        values.map((value) => value(frame)),
      );
  }
  if (!of) return scope.fail(`unknown function "${name}"`, at);
  const method = own(scope.dialect.methods, name) ?? scope.fail(`unknown method "${name}"`, at);
  count(method.length - 1);
  const self = compile(of, scope);
  return (frame) => method(self(frame), ...values.map((value) => value(frame)));
}

/** The pattern must stand in the rules: one that came from data would be anybody's. */
function match({ of, inputs, at }: Part<'call'>, scope: Scope): Evaluate {
  const [input] = inputs;
  const source = input?.kind === 'pattern' ? input.source : input?.kind === 'constant' ? input.value : undefined;
  if (!of || inputs.length !== 1 || typeof source !== 'string') return scope.fail('"matches" takes one pattern', at);
  const pattern =
    quickPattern(scope.dialect.matchesWhole ? `^${source}$` : source) ??
    scope.fail(
      `the pattern "${source}" could take long on some texts; repeat only one part of it freely, after "^"`,
      at,
    );
  const self = compile(of, scope);
  return (frame) => {
    const value = self(frame);
    return typeof value === 'string' ? pattern.test(value) : refuse();
  };
}

function operation({ sign, left, right, at }: Part<'operation'>, scope: Scope): Evaluate {
  const [first, second] = [compile(left, scope), compile(right, scope)];
  if (sign === '&&' || sign === '||') {
    const settles = sign === '||';
    return scope.dialect.lenient ? either(first, second, settles) : inOrder(first, second, settles);
  }
  const operate = own(scope.dialect.operators, sign) ?? scope.fail(`unknown operator "${sign}"`, at);
  return (frame) => operate(first(frame), second(frame));
}

const inOrder =
  (first: Evaluate, second: Evaluate, settles: boolean): Evaluate =>
  (frame) =>
    truth(first(frame)) === settles ? settles : truth(second(frame));

/** false && failure is false, and true || failure is true, whichever side fails. */
function either(first: Evaluate, second: Evaluate, settles: boolean): Evaluate {
  return (frame) => {
    let failed = false;
    try {
      if (truth(first(frame)) === settles) return settles;
    } catch {
      failed = true;
    }
    return truth(second(frame)) === settles ? settles : failed ? refuse() : !settles;
  };
}

function truth(value: unknown): boolean {
  return typeof value === 'boolean' ? value : refuse();
}

/** Tables are looked up by words from a file: "constructor" must not find anything. */
function own<Value>(table: Readonly<Record<string, Value>>, name: string): Value | undefined {
  return Object.hasOwn(table, name) ? table[name] : undefined;
}
