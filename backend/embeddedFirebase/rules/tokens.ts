/** A rule file that cannot be used as it stands. The server must not start with it. */
export class RuleFileError extends Error {}

export interface Token {
  kind: 'number' | 'text' | 'name' | 'sign' | 'end';
  text: string;
  at: number;
}

const SPACE = /(?:\s|\/\/[^\n]*|\/\*[^]*?\*\/)*/y;
const TOKEN =
  /(\d+(?:\.\d+)?)|('(?:[^'\\\n]|\\.)*'|"(?:[^"\\\n]|\\.)*")|(\$?[A-Za-z_]\w*)|(===|!==|==|!=|<=|>=|&&|\|\||\*\*|[-+*/%!<>?:.,()[\]{}=;$])/y;
const ESCAPES: Readonly<Record<string, string>> = { n: '\n', r: '\r', t: '\t' };

/** Reads a rule text one token at a time. `place` names the file and line of a position for error messages. */
export class Tokens {
  current: Token;

  constructor(
    private readonly source: string,
    private readonly place: (at: number) => string,
  ) {
    this.current = this.read(0);
  }

  /** Steps over the current token and returns it. */
  next(): Token {
    const token = this.current;
    this.current = this.read(token.at + token.text.length);
    return token;
  }

  is(sign: string): boolean {
    return this.current.text === sign && this.current.kind !== 'text';
  }

  /** Steps over the sign or word if it comes next. */
  take(sign: string): boolean {
    if (!this.is(sign)) return false;
    this.next();
    return true;
  }

  expect(sign: string): void {
    if (!this.take(sign)) this.fail(`expected "${sign}" before ${this.shown()}`);
  }

  name(): string {
    if (this.current.kind !== 'name') this.fail(`expected a name before ${this.shown()}`);
    return this.next().text;
  }

  /** What the quoted text says. */
  text(): string {
    if (this.current.kind !== 'text') this.fail(`expected a text before ${this.shown()}`);
    return this.next()
      .text.slice(1, -1)
      .replace(/\\(.)/g, (_, sign: string) => ESCAPES[sign] ?? sign);
  }

  /** A slash begins a regular expression only where a value is expected, so only the parser can tell. */
  pattern(): string {
    const literal = /\/((?:[^/\\\n]|\\.)+)\//y;
    literal.lastIndex = this.current.at;
    const found = literal.exec(this.source);
    if (!found?.[1]) this.fail('this regular expression does not end');
    this.current = this.read(literal.lastIndex);
    return found[1];
  }

  fail(message: string, at = this.current.at): never {
    throw new RuleFileError(`${this.place(at)}: ${message}`);
  }

  private shown(): string {
    return this.current.kind === 'end' ? 'the end' : `"${this.source.slice(this.current.at, this.current.at + 30)}"`;
  }

  private read(from: number): Token {
    SPACE.lastIndex = from;
    SPACE.exec(this.source);
    const at = SPACE.lastIndex;
    if (at >= this.source.length) return { kind: 'end', text: '', at };
    TOKEN.lastIndex = at;
    const found = TOKEN.exec(this.source);
    if (!found) this.fail(`cannot read "${this.source.slice(at, at + 30)}"`, at);
    const kind = found[1] ? 'number' : found[2] ? 'text' : found[3] ? 'name' : 'sign';
    return { kind, text: found[0], at };
  }
}

/** Names the line of a position in a whole file. */
export function lineIn(file: string, source: string): (at: number) => string {
  return (at) => `${file}:${source.slice(0, at).split('\n').length}`;
}
