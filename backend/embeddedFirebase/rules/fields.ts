import { microseconds, parseTime } from '../firestore/values/times';
import { isRecord } from '../http';
import { refuse } from './compiler';

/** A map in Firestore rules. Its entries are read when a rule asks: most rules look at one field of a large document. */
export class Fields {
  constructor(
    private readonly entries: Readonly<Record<string, unknown>>,
    private readonly read: (entry: unknown) => unknown = (entry) => entry,
    /** False for what a query tells about its documents: other fields may exist, with any value. */
    private readonly complete = true,
  ) {}

  has(name: string): boolean {
    return Object.hasOwn(this.entries, name) || (this.complete ? false : refuse());
  }

  get(name: string): unknown {
    return this.has(name) ? this.read(this.entries[name]) : refuse();
  }

  names(): string[] {
    return this.complete ? Object.keys(this.entries) : refuse();
  }
}

export class Timestamp {
  constructor(readonly microseconds: number) {}
}

/** A document's name below "/documents/". */
export class DocumentPath {
  constructor(readonly path: string) {}
}

/** A value that can only be compared with others of its kind: bytes and places on earth. */
export class Opaque {
  constructor(readonly text: string) {}
}

/** A list of which only one item is known, from a query's "array-contains". */
export class ListWith {
  constructor(readonly item: unknown) {}
}

/** Reads a value in the protocol's form, as {stringValue: "a"}. Whole numbers become bigint, as rules tell them apart. */
export function fromValue(value: unknown): unknown {
  const [[kind, content] = ['']] = isRecord(value) ? Object.entries(value) : [];
  switch (kind) {
    case 'stringValue':
    case 'booleanValue':
      return content;
    case 'nullValue':
      return null;
    case 'integerValue':
      return BigInt(String(content));
    case 'doubleValue':
      return Number(content);
    case 'timestampValue':
      return new Timestamp(microseconds(parseTime(content)));
    case 'mapValue':
      return new Fields(fieldsIn(content), fromValue);
    case 'arrayValue':
      return isRecord(content) && Array.isArray(content.values) ? content.values.map(fromValue) : [];
    default:
      return new Opaque(JSON.stringify(value));
  }
}

/** Reads a value in JSON, as the claims of a token. */
export function fromJson(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(fromJson);
  if (isRecord(value)) return new Fields(value, fromJson);
  return Number.isInteger(value) ? BigInt(Number(value)) : value;
}

function fieldsIn(content: unknown): Record<string, unknown> {
  return isRecord(content) && isRecord(content.fields) ? content.fields : {};
}
