import type { Document } from '../documents';
import { invalid } from '../errors';
import { parseFieldPath } from '../values/fieldPaths';
import { parseValue } from '../values/parseValue';
import { type FieldValue, isNumber, numberOf } from '../values/values';
import { asCount, asList, asRecord, asText, type Message } from '../wire';
import { fieldOf } from './filters';

const MOST_AGGREGATIONS = 5;

/** Counts, sums and averages over the results of a query, each under the name that the client gave it. */
export function aggregate(documents: readonly Document[], aggregations: unknown): Record<string, FieldValue> {
  const wanted = asList(aggregations, 'aggregations');
  if (wanted.length > MOST_AGGREGATIONS) throw invalid(`A query may have ${MOST_AGGREGATIONS} aggregations.`);
  return Object.fromEntries(
    wanted.map((input, i) => {
      const { alias, ...aggregation } = asRecord(input, 'An aggregation');
      return [alias ? asText(alias, 'alias') : `field_${i + 1}`, valueOf(aggregation, documents)];
    }),
  );
}

function valueOf({ count, sum, avg }: Message, documents: readonly Document[]): FieldValue {
  if (count) {
    const most = asCount(asRecord(count, 'count').upTo, 'upTo') ?? Infinity;
    return { integerValue: String(Math.min(documents.length, most)) };
  }
  const { fieldPath } = asRecord(asRecord(sum ?? avg, 'An aggregation').field, 'field');
  const path = parseFieldPath(asText(fieldPath, 'fieldPath'));
  const numbers = documents.flatMap((document) => fieldOf(document, path) ?? []).filter(isNumber);
  const total = numbers.reduce((result, number) => result + numberOf(number), 0);
  if (avg) return numbers.length === 0 ? { nullValue: null } : toDouble(total / numbers.length);
  const whole = numbers.every((number) => 'integerValue' in number) && Number.isSafeInteger(total);
  return whole ? { integerValue: String(total) } : toDouble(total);
}

const toDouble = (number: number) => parseValue({ doubleValue: String(number) });
