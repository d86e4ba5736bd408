import { invalid } from '../errors';
import { asRecord, asText } from '../wire';
import { type FieldPath, parseFieldPath, readField, writeField } from './fieldPaths';
import { parseValue } from './parseValue';
import { countValues } from './sizes';
import { timeText } from './times';
import { compareValues, elements, type Fields, type FieldValue, identityOf, isNumber, numberOf } from './values';
import type { NumberValue } from './values';

/** A change that depends on the stored value. */
export interface Transform {
  path: FieldPath;
  apply(stored: FieldValue | undefined, now: number): FieldValue;
  /** Lists are not repeated in the answer. */
  answers: boolean;
  /** How many values it brings. */
  size: number;
}

export function parseTransform(input: unknown): Transform {
  const { fieldPath, ...change } = asRecord(input, 'A field transform');
  const [kind] = Object.keys(change);
  const path = parseFieldPath(asText(fieldPath, 'fieldPath'));
  const operand = change[kind ?? ''];
  switch (kind) {
    case 'setToServerValue':
      if (operand !== 'REQUEST_TIME') throw invalid(`"${String(operand)}" is not a server value.`);
      return { path, answers: true, size: 1, apply: (_stored, now) => ({ timestampValue: timeText(now) }) };
    case 'increment':
      return withNumber(path, operand, add);
    case 'maximum':
      return withNumber(path, operand, (stored, given) => (compareValues(stored, given) >= 0 ? stored : given));
    case 'minimum':
      return withNumber(path, operand, (stored, given) => (compareValues(stored, given) <= 0 ? stored : given));
    case 'appendMissingElements':
      return withList(path, operand, (stored, given) => [...stored, ...unlike(given, stored, 'once')]);
    case 'removeAllFromArray':
      return withList(path, operand, (stored, given) => unlike(stored, given, 'all'));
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
  const copies = new Set<Fields>();
  let changed = fields;
  for (const { path, apply, answers } of transforms) {
    const value = apply(readField(changed, path), now);
    changed = writeField(changed, path, value, copies);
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
  return {
    path,
    answers: true,
    size: 1,
    apply: (stored) => (stored && isNumber(stored) ? combine(stored, given) : given),
  };
}

function withList(
  path: FieldPath,
  operand: unknown,
  combine: (stored: readonly FieldValue[], given: readonly FieldValue[]) => FieldValue[],
): Transform {
  const given = elements(parseValue({ arrayValue: operand }));
  const apply = (stored?: FieldValue) => ({ arrayValue: { values: combine(stored ? elements(stored) : [], given) } });
  return { path, answers: false, size: countValues(given), apply };
}

/** The elements that equal none of the others: all of them, or each once. */
function unlike(list: readonly FieldValue[], others: readonly FieldValue[], kept: 'all' | 'once'): FieldValue[] {
  const known = new Set(others.map(identityOf));
  return list.filter((element) => {
    const identity = identityOf(element);
    const isNew = !known.has(identity);
    if (kept === 'once') known.add(identity);
    return isNew;
  });
}

const [smallest, largest] = [-(2n ** 63n), 2n ** 63n - 1n];

function add(stored: NumberValue, given: NumberValue): FieldValue {
  if ('integerValue' in stored && 'integerValue' in given) {
    const sum = BigInt(stored.integerValue) + BigInt(given.integerValue);
    return { integerValue: String(sum > largest ? largest : sum < smallest ? smallest : sum) };
  }
  return parseValue({ doubleValue: String(numberOf(stored) + numberOf(given)) });
}
