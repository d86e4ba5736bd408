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
