/** Of one request of a client. The cloud takes more, but here everybody waits while it is read. */
export const LARGEST_REQUEST = 4 * 1024 * 1024;

/** Each of the 20 levels of a document takes three. */
const DEEPEST = 80;
const MOST_VALUES = 50_000;

const [QUOTE, BACKSLASH, COMMA, OPEN, CLOSE, OPEN_LIST, CLOSE_LIST] = [...'"\\,{}[]'].map((sign) => sign.charCodeAt(0));

/** Whether a JSON text is flat and short enough to be parsed and worked on. One quick pass tells. */
export function isManageable(json: string): boolean {
  let [depth, values, isText] = [0, 0, false];
  for (let at = 0; at < json.length; at++) {
    const sign = json.charCodeAt(at);
    if (sign === QUOTE) isText = !isText;
    else if (isText) at += sign === BACKSLASH ? 1 : 0;
    else if (sign === CLOSE || sign === CLOSE_LIST) depth--;
    else if (sign === OPEN || sign === OPEN_LIST || sign === COMMA) {
      if (sign !== COMMA) depth++;
      if (depth > DEEPEST || ++values > MOST_VALUES) return false;
    }
  }
  return true;
}

/** In bytes: each may be a record of its own, with a row on the disk and an event. */
const VALUE = 500;
/** More are not counted: they wait for their turn in any case. */
const MANY = 200;

/** How many bytes of a single value would take as long to work on as this JSON text. */
export function weigh(text: string): number {
  let values = 0;
  for (let at = text.indexOf(','); at !== -1 && values < MANY; at = text.indexOf(',', at + 1)) values++;
  return text.length + VALUE * values;
}

/** The same for what a client sends to Firestore, where a record has many values and names. */
export const weighWrites = ({ writes }: Record<string, unknown>, bytes: number) =>
  bytes + VALUE * (Array.isArray(writes) ? writes.length : 0);
