import { weakMapMemoize } from 'reselect';
import { isWeeklyOvertimeEnabled } from '@/domain/company/companySwitches';
import { extrapolateStartOfWeek, selectDateRangeFromMap } from '@/domain/dates/dateRanges';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { sameItems } from '../keepIdentity';
import type { RootState } from '../rootReducer';
import type { WorkDayLists } from '../slices/workDays/state';
import { getCompany, getWorkDaysDailyCache } from './getters';
import { createKeyedSelector, FEW_RESULTS } from './memo';
import { dateRangeMemoization, emptyArray } from './memoKeys';
import {
  getDateRangeEnd,
  getDateRangeStart,
  getWorkDaysEmployeeCache,
  getWorkDaysJobCache,
  type SelectorProps,
} from './props';

type ReadWorkDays = (state: RootState, props: SelectorProps) => WorkDayLists | undefined;
type FindSpan = (range: DateRange, company: Company) => DateRange | null;

// The work days of a range, day by day, as stored

export const workDaysDailyDateRange = createSpanSelector(getWorkDaysDailyCache, wholeRange, FEW_RESULTS);
export const workDaysEmployeeDateRange = createSpanSelector(getWorkDaysEmployeeCache, wholeRange);
export const workDaysJobDateRange = createSpanSelector(getWorkDaysJobCache, wholeRange);

// Those before the range in its first week: weekly overtime counts them too

export const workDaysDailyStartOfWeek = createSpanSelector(getWorkDaysDailyCache, startOfWeek, FEW_RESULTS);
export const workDaysEmployeeStartOfWeek = createSpanSelector(getWorkDaysEmployeeCache, startOfWeek);
export const workDaysJobStartOfWeek = createSpanSelector(getWorkDaysJobCache, startOfWeek);

function wholeRange(range: DateRange): DateRange {
  return range;
}

function startOfWeek(range: DateRange, company: Company): DateRange | null {
  const span = extrapolateStartOfWeek(range);
  return isWeeklyOvertimeEnabled(company) && span.start !== range.start ? span : null;
}

/** Its result stays the same while none of the span's own days changes. */
function createSpanSelector(readWorkDays: ReadWorkDays, findSpan: FindSpan, maxResults?: number) {
  // Not kept by range: each range would hold all the days that the store had at its time.
  const findLists = weakMapMemoize((workDays: WorkDayLists, company: Company, start: string, end: string) => {
    const span = findSpan({ start, end }, company);
    return span ? selectDateRangeFromMap(workDays, span) : emptyArray;
  });
  const dayLists = (state: RootState, props: SelectorProps): WorkDay[][] => {
    const [workDays, start, end] = [
      readWorkDays(state, props),
      getDateRangeStart(state, props),
      getDateRangeEnd(state, props),
    ];
    return workDays && start && end ? findLists(workDays, getCompany(state), start, end) : emptyArray;
  };
  return createKeyedSelector(
    dateRangeMemoization,
    [dayLists],
    (lists): WorkDay[] => (lists.length > 0 ? lists.flat() : emptyArray),
    sameItems,
    maxResults,
  );
}
