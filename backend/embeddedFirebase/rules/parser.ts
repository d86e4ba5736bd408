import type { Tokens } from './tokens';

/** `at` is the position to name when the compiler knows no such name, method or operator. */
export type Expression =
  | { kind: 'constant'; value: boolean | null | string }
  | { kind: 'number'; text: string }
  | { kind: 'pattern'; source: string; at: number }
  | { kind: 'list'; items: Expression[] }
  | { kind: 'map'; entries: [name: string, value: Expression][] }
  | { kind: 'path'; parts: Expression[] }
  | { kind: 'name'; name: string; at: number }
  | { kind: 'member'; of: Expression; name: string; at: number }
  | { kind: 'element'; of: Expression; key: Expression }
  | { kind: 'call'; of: Expression | undefined; name: string; inputs: Expression[]; at: number }
  | { kind: 'not' | 'minus'; of: Expression }
  | { kind: 'type'; of: Expression; name: string; at: number }
  | { kind: 'operation'; sign: string; left: Expression; right: Expression; at: number }
  | { kind: 'choice'; condition: Expression; yes: Expression; no: Expression };

/** From the loosest to the tightest. */
const OPERATORS = [
  ['||'],
  ['&&'],
  ['==', '!=', '===', '!=='],
  ['in', 'is'],
  ['<', '<=', '>', '>='],
  ['+', '-'],
  ['*', '/', '%'],
];
const PRECEDENCE = new Map(OPERATORS.flatMap((signs, level) => signs.map((sign) => [sign, level + 1])));

/** Far above what a person writes, far below what the call stack bears. */
const LONGEST = 2_000;

/** Reads one expression. A value that begins with a slash is a path or a regular expression, by dialect. */
export function parseExpression(tokens: Tokens, slash: 'path' | 'pattern'): Expression {
  let size = 0;
  return expression();

  function grow(): void {
    if (++size > LONGEST) tokens.fail('this expression is too long');
  }

  function expression(): Expression {
    const condition = operation(0);
    if (!tokens.take('?')) return condition;
    const yes = expression();
    tokens.expect(':');
    return { kind: 'choice', condition, yes, no: expression() };
  }

  function operation(above: number): Expression {
    let left = unary();
    for (;;) {
      const { text: sign, at, kind } = tokens.current;
      const precedence = kind === 'text' ? undefined : PRECEDENCE.get(sign);
      if (precedence === undefined || precedence <= above) return left;
      tokens.next();
      left =
        sign === 'is'
          ? { kind: 'type', of: left, at: tokens.current.at, name: tokens.name() }
          : { kind: 'operation', sign, left, right: operation(precedence), at };
    }
  }

  function unary(): Expression {
    grow();
    if (tokens.take('!')) return { kind: 'not', of: unary() };
    if (tokens.take('-')) return { kind: 'minus', of: unary() };
    return postfix(primary());
  }

  function postfix(of: Expression): Expression {
    grow();
    if (tokens.take('.')) {
      const { at } = tokens.current;
      const name = tokens.name();
      return postfix(
        tokens.take('(') ? { kind: 'call', of, name, inputs: items(')'), at } : { kind: 'member', of, name, at },
      );
    }
    if (!tokens.take('[')) return of;
    const key = expression();
    tokens.expect(']');
    return postfix({ kind: 'element', of, key });
  }

  function primary(): Expression {
    const { kind, at } = tokens.current;
    if (kind === 'number') return { kind: 'number', text: tokens.next().text };
    if (kind === 'text') return { kind: 'constant', value: tokens.text() };
    if (tokens.is('/')) return slash === 'path' ? path() : { kind: 'pattern', source: tokens.pattern(), at };
    if (tokens.take('[')) return { kind: 'list', items: items(']') };
    if (tokens.take('{')) return { kind: 'map', entries: entries() };
    if (tokens.take('(')) {
      const inner = expression();
      tokens.expect(')');
      return inner;
    }
    const name = tokens.name();
    if (name === 'null') return { kind: 'constant', value: null };
    if (name === 'true' || name === 'false') return { kind: 'constant', value: name === 'true' };
    return tokens.take('(')
      ? { kind: 'call', of: undefined, name, inputs: items(')'), at }
      : { kind: 'name', name, at };
  }

  function items(end: string): Expression[] {
    const found: Expression[] = [];
    while (!tokens.take(end)) {
      if (found.length > 0) tokens.expect(',');
      found.push(expression());
    }
    return found;
  }

  function entries(): [name: string, value: Expression][] {
    const found: [string, Expression][] = [];
    while (!tokens.take('}')) {
      if (found.length > 0) tokens.expect(',');
      const name = tokens.text();
      tokens.expect(':');
      found.push([name, expression()]);
    }
    return found;
  }

  /** As /databases/$(database)/documents/Rooms/$(room) or /databases/(default)/documents/Rooms/a. */
  function path(): Expression {
    const parts: Expression[] = [];
    while (tokens.take('/')) {
      if (tokens.take('$')) {
        tokens.expect('(');
        parts.push(expression());
        tokens.expect(')');
      } else if (tokens.take('(')) {
        parts.push({ kind: 'constant', value: `(${tokens.name()})` });
        tokens.expect(')');
      } else parts.push({ kind: 'constant', value: tokens.name() });
    }
    return { kind: 'path', parts };
  }
}
