import { sameItems } from '../keepIdentity';
import type { RootState } from '../rootReducer';
import type { SelectorProps } from './props';

/** Enough for every cell of three calendar months and every row of a long list; the result used longest ago goes first. */
const MAX_RESULTS = 500;

/** For results that hold whole days of a company, which the store may long have forgotten: a pager's and one more. */
export const FEW_RESULTS = 4;

/**
 * A selector that keeps one result for each key, so that screens showing different days do not push each other's results
 * out. It computes again only when one of the key's own inputs gives another value; `isSame` may then still find that the
 * last result says the same, and keep it.
 */
export function createKeyedSelector<Inputs extends unknown[], Result, Props extends SelectorProps = SelectorProps>(
  keyOf: (state: RootState, props: Props) => string,
  inputs: [...{ [Index in keyof Inputs]: (state: RootState, props: Props) => Inputs[Index] }],
  compute: (...values: Inputs) => Result,
  isSame?: (last: Result, result: Result) => boolean,
  maxResults = MAX_RESULTS,
): (state: RootState, props: Props) => Result {
  const memo = new Map<string, { values: Inputs; result: Result }>();
  return (state, props) => {
    const key = keyOf(state, props);
    const values = inputs.map((read) => read(state, props)) as Inputs;
    const last = memo.get(key);
    memo.delete(key);
    if (last && sameItems(last.values, values)) {
      memo.set(key, last);
      return last.result;
    }
    const computed = compute(...values);
    const result = last && isSame?.(last.result, computed) ? last.result : computed;
    memo.set(key, { values, result });
    if (memo.size > maxResults) memo.delete(memo.keys().next().value ?? '');
    return result;
  };
}
