/*
 * Turns field transforms from a request into functions that compute a new value from the stored
 * one, and runs them over a document's fields. Parsing checks the operand and binds it into
 * `apply`, so a malformed transform fails before any field is changed. Applying then needs just
 * the fields and the time.
 */
import { invalid } from '../errors';
import { asRecord, asText } from '../wire';
import { type FieldPath, parseFieldPath, readField, writeField } from './fieldPaths';
import { parseValue } from './parseValue';
import { timeText } from './times';
import { compareValues, elements, equalValues, type Fields, type FieldValue, isNumber, numberOf } from './values';
import type { NumberValue } from './values';

/** A change that depends on the stored value. */
export interface Transform {
  path: FieldPath;
  apply(stored: FieldValue | undefined, now: number): FieldValue;
  /** Lists are not repeated in the answer. */
  answers: boolean;
}

export function parseTransform(input: unknown): Transform {
  const { fieldPath, ...change } = asRecord(input, 'A field transform');
  // The kind is the first key besides `fieldPath`: { fieldPath: "n", increment: { integerValue:
  // "2" } } gives "increment". Without such a key it is undefined and ends in the default case.
  const [kind] = Object.keys(change);
  const path = parseFieldPath(asText(fieldPath, 'fieldPath'));
  const operand = change[kind ?? ''];
  switch (kind) {
    case 'setToServerValue':
      if (operand !== 'REQUEST_TIME') throw invalid(`"${String(operand)}" is not a server value.`);
      return { path, answers: true, apply: (_stored, now) => ({ timestampValue: timeText(now) }) };
    case 'increment':
      return withNumber(path, operand, add);
    case 'maximum':
      // On a tie the stored value stays, and with it its type, integer or double.
      return withNumber(path, operand, (stored, given) => (compareValues(stored, given) >= 0 ? stored : given));
    case 'minimum':
      return withNumber(path, operand, (stored, given) => (compareValues(stored, given) <= 0 ? stored : given));
    case 'appendMissingElements':
      // Elements are added one by one to the growing list, so repeats in the operand count once:
      // [1] with [2, 2, 1] becomes [1, 2].
      return withList(path, operand, (stored, given) => given.reduce(append, [...stored]));
    case 'removeAllFromArray':
      return withList(path, operand, (stored, given) =>
        stored.filter((element) => !given.some((other) => equalValues(element, other))),
      );
    default:
      throw invalid(`The field transform "${kind ?? ''}" is unknown.`);
  }
}

/** Applies all in order; `results` holds what the caller is told of each. */
export function applyTransforms(
  fields: Fields,
  transforms: readonly Transform[],
  now: number,
): { fields: Fields; results: FieldValue[] } {
  const results: FieldValue[] = [];
  let changed = fields;
  for (const { path, apply, answers } of transforms) {
    // Reads from `changed`, not `fields`, so a later transform of the same path builds on the
    // earlier one: increments by 2 and by 3 on a stored 1 answer 3 and then 6.
    const value = apply(readField(changed, path), now);
    changed = writeField(changed, path, value);
    results.push(answers ? value : { nullValue: null });
  }
  return { fields: changed, results };
}

function withNumber(
  path: FieldPath,
  operand: unknown,
  combine: (stored: NumberValue, given: NumberValue) => FieldValue,
): Transform {
  const given = parseValue(operand);
  if (!isNumber(given)) throw invalid('Only a number can be added or compared.');
  // A stored value that is missing or no number gives way to the operand: an increment by 5 on a
  // text leaves 5.
  return { path, answers: true, apply: (stored) => (stored && isNumber(stored) ? combine(stored, given) : given) };
}

function withList(
  path: FieldPath,
  operand: unknown,
  combine: (stored: readonly FieldValue[], given: readonly FieldValue[]) => FieldValue[],
): Transform {
  const given = elements(parseValue({ arrayValue: operand }));
  // A missing field counts as an empty list, so even a removal from it writes an empty list.
  const apply = (stored?: FieldValue) => ({ arrayValue: { values: combine(stored ? elements(stored) : [], given) } });
  return { path, answers: false, apply };
}

function append(list: FieldValue[], element: FieldValue): FieldValue[] {
  return list.some((other) => equalValues(other, element)) ? list : [...list, element];
}

/**
 * The range of a signed 64-bit integer.
 */
const [smallest, largest] = [-(2n ** 63n), 2n ** 63n - 1n];

function add(stored: NumberValue, given: NumberValue): FieldValue {
  if ('integerValue' in stored && 'integerValue' in given) {
    // BigInt keeps sums beyond 2 ** 53 exact, where a number would round.
    const sum = BigInt(stored.integerValue) + BigInt(given.integerValue);
    // An overflow stops at the limit instead of wrapping round: the largest integer plus 1 stays
    // the largest.
    return { integerValue: String(sum > largest ? largest : sum < smallest ? smallest : sum) };
  }
  return parseValue({ doubleValue: String(numberOf(stored) + numberOf(given)) });
}
