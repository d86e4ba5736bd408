/*
 * Assembles a timesheet report from calculated totals and the records they refer to.
 * `buildReportSections` bundles the input into one `Report` and hands it to a builder for each
 * section that is switched on. A builder fixes its headers at once but wraps its rows in a
 * generator, which looks up records, sorts and formats while it is read. The records must
 * therefore stay unchanged until the rows have been read.
 */
import { ExportFormats } from '../constants';
import type { Company } from '../records/company';
import type { CustomExportSettings } from '../records/exportSettings';
import type { Holiday } from '../records/holiday';
import type { Job } from '../records/job';
import type { Employee } from '../records/people';
import type { WorkDayTask } from '../records/task';
import type { TimeOffPolicy } from '../records/timeOff';
import type { TotalsData } from '../records/totals';
import type { WorkDay } from '../records/workDay';
import { type ExportTimeFormat, getJobName, makeCellWriter } from './cells';
import {
  buildEmployeeSummaryHeaders,
  buildHolidayTotalsHeaders,
  buildJobTotalsHeaders,
  buildRateBreakdownHeaders,
  buildTaskTotalsHeaders,
  buildTimeOffTotalsHeaders,
  buildWorkDayTotalsHeaders,
  buildWorkDistributionHeaders,
  type ExportHeader,
} from './headers';
import {
  getDateTotalsValues,
  getEmployeeTotalsFooterValues,
  getEmployeeTotalsValues,
  getHolidayTotalsValues,
  getJobTotalsValues,
  getRatesBreakdownValues,
  getTaskTotalsValues,
  getTimeOffTotalsValues,
  getWorkDistributionValues,
} from './rows';

/** What a timesheet report is made of. Records are by id, holidays by day. */
export interface ReportRecords {
  company: Company;
  /** Calculated with all of their nested totals. */
  totals: TotalsData;
  /** The owner included, in the order of their rows. */
  people: readonly Employee[];
  workDays: ReadonlyMap<string, WorkDay>;
  /**
   * A job missing here still gets its row, with `--` for a name.
   */
  jobs: Readonly<Record<string, Job>>;
  /**
   * A task missing here loses its rows in the task summary, but in the other sections its time
   * stays under `--`.
   */
  tasks: Readonly<Record<string, WorkDayTask>>;
  policies: Readonly<Record<string, TimeOffPolicy>>;
  holidays: Readonly<Record<string, Holiday>>;
}

/**
 * Each call of `rows` starts a new pass over the records, so a section can be read more than once.
 */
export interface ReportSection {
  title: string;
  headers: ExportHeader[];
  /** Made while they are read, so that a long report can be written bit by bit. */
  rows: () => Iterable<string[]>;
  total?: string[];
  note?: string;
}

/** The sections that a layout switches on, in the order in which it lists them. */
export function buildReportSections(
  records: ReportRecords,
  settings: CustomExportSettings,
  format: ExportFormats,
): ReportSection[] {
  const { timeFormat } = settings.formatting;
  const report: Report = { ...records, settings, format, timeFormat, country: records.company.locale };
  // The order of this list is the order of the report; `as const` keeps each pair a tuple, so that
  // the destructuring below is typed.
  const sections = [
    [settings.employeeSummary, employeeSummary],
    [settings.workDistribution, workDistribution],
    [settings.jobSummary, jobSummary],
    [settings.tasksSummary, tasksSummary],
    [settings.timeOffSummary, timeOffSummary],
    [settings.statPaySummary, statPaySummary],
    [settings.detailedBreakdown, detailedBreakdown],
    [settings.ratesSummary, ratesSummary],
  ] as const;
  return sections.filter(([{ enabled }]) => enabled).map(([, build]) => build(report));
}

interface Report extends ReportRecords {
  settings: CustomExportSettings;
  format: ExportFormats;
  timeFormat: ExportTimeFormat;
  country: string | undefined;
}

function employeeSummary({ settings, company, totals, people, country, format, timeFormat }: Report): ReportSection {
  const headers = buildEmployeeSummaryHeaders(settings, company);
  const write = makeCellWriter(country, format, timeFormat);
  const { statPay, totalPay } = settings.employeeSummary.include;
  // Total Pay then contains money that no visible column explains, which the note on paper makes
  // up for.
  const hidesStatPay = totalPay && !statPay && Boolean(totals.statCost);
  // The footer is asked for all headers but the first, because the label `Total` takes the place
  // of the name; without the slice the row would be one cell too long.
  return {
    title: 'Employee Summary',
    headers,
    *rows() {
      for (const [person, own] of partsOf(totals, people)) {
        yield getEmployeeTotalsValues(person, own, country, headers, format, timeFormat);
      }
    },
    total: [
      write.plain('Total'),
      ...getEmployeeTotalsFooterValues(totals, country, headers.slice(1), format, timeFormat),
    ],
    ...(hidesStatPay && format === ExportFormats.PDF && { note: tellStatPay(totals, write.money) }),
  };
}

/**
 * Expects at least one of the two sums to be non-zero. With 80 and 150 it reads `Total Pay
 * includes $80.00 of holiday stat pay and $150.00 for work on holidays.`; a zero part is left out
 * together with its `and`.
 */
function tellStatPay({ statOffCost, statWorkedCost }: TotalsData, money: (cost?: number) => string): string {
  const parts = [
    ...(statOffCost ? [`${money(statOffCost)} of holiday stat pay`] : []),
    ...(statWorkedCost ? [`${money(statWorkedCost)} for work on holidays`] : []),
  ];
  return `Total Pay includes ${parts.join(' and ')}.`;
}

function workDistribution({ totals, people, jobs, tasks, format, timeFormat }: Report): ReportSection {
  return {
    title: 'Work Distribution',
    headers: buildWorkDistributionHeaders(),
    *rows() {
      for (const person of people) {
        const allocation = totals.workAllocation?.[person.id] ?? {};
        yield* getWorkDistributionValues(allocation, person, jobs, tasks, format, timeFormat);
      }
    },
  };
}

function jobSummary({ settings, company, totals, jobs, country, format, timeFormat }: Report): ReportSection {
  const headers = buildJobTotalsHeaders(settings, company);
  return {
    title: 'Jobs',
    headers,
    *rows() {
      // Jobs come by name instead of id; those without a record sort under `--`.
      for (const [id, ofJob] of sortedBy(totals.jobTotals, (jobId) => getJobName(jobs[jobId]))) {
        yield getJobTotalsValues(jobs[id], ofJob, country, headers, format, timeFormat);
      }
    },
  };
}

function tasksSummary({ totals, people, tasks, country, format, timeFormat }: Report): ReportSection {
  const headers = buildTaskTotalsHeaders();
  return {
    title: 'Work Day Tasks',
    headers,
    *rows() {
      for (const [id, ofTask] of sortedBy(totals.taskTotals, (taskId) => tasks[taskId]?.title ?? '')) {
        const task = tasks[id];
        if (!task) continue;
        for (const [person, own] of partsOf(ofTask, people)) {
          yield getTaskTotalsValues(own, person, task, country, headers, format, timeFormat);
        }
      }
    },
  };
}

function timeOffSummary({ totals, people, policies, country, format, timeFormat }: Report): ReportSection {
  const headers = buildTimeOffTotalsHeaders();
  // `||` catches an empty name as well as a missing policy. Sorting and printing share this
  // function, so the rows stand in the order of the names they show.
  const nameOf = (id: string) => policies[id]?.name || 'Time off';
  return {
    title: 'Time Off',
    headers,
    *rows() {
      for (const [id, ofPolicy] of sortedBy(totals.timeOffTotals, nameOf)) {
        for (const [person, own] of partsOf(ofPolicy, people)) {
          yield getTimeOffTotalsValues(own, person, { name: nameOf(id) }, country, headers, format, timeFormat);
        }
      }
    },
  };
}

function statPaySummary({ totals, people, holidays, country, format }: Report): ReportSection {
  const headers = buildHolidayTotalsHeaders();
  return {
    title: 'Holiday Stat Pay',
    headers,
    *rows() {
      // `String` returns the key itself, and days written like 2024-03-05 sort by date as plain
      // text.
      for (const [day, ofHoliday] of sortedBy(totals.holidayTotals, String)) {
        const holiday = holidays[day];
        if (!holiday) continue;
        for (const [person, own] of partsOf(ofHoliday, people)) {
          yield getHolidayTotalsValues(own, day, person, holiday, country, headers, format);
        }
      }
    },
  };
}

function detailedBreakdown(report: Report): ReportSection {
  const { settings, company, totals, workDays, jobs, tasks, country, format, timeFormat } = report;
  const headers = buildWorkDayTotalsHeaders(settings, company, format);
  const people = new Map(report.people.map((person) => [person.id, person]));
  return {
    title: 'Detailed Workday Breakdown',
    headers,
    *rows() {
      for (const [day, ofDay] of sortedBy(totals.workDayTotals, String)) {
        for (const [id, pieces] of Object.entries(ofDay)) {
          const workDay = workDays.get(id);
          const person = workDay && people.get(workDay.employeeID);
          // Leaves out days whose record is missing or whose employee is not among the people of
          // the report.
          if (!person) continue;
          const job = jobs[workDay.jobId ?? ''];
          // One row per piece, so a day split over two tasks gives two rows, each with the day's
          // notes and places. A single piece of zero length survives in CSV and is dropped in PDF;
          // among several it is dropped in both.
          for (const piece of pieces) {
            // An unpaid break between two tasks. A whole day without hours may still have its notes.
            if (!piece.duration && (format === ExportFormats.PDF || pieces.length > 1)) continue;
            const task = tasks[piece.workDayData.taskId ?? ''];
            yield getDateTotalsValues(piece, day, person, workDay, job, task, country, headers, format, timeFormat);
          }
        }
      }
    },
  };
}

function ratesSummary({ totals, people, tasks, country, format, timeFormat }: Report): ReportSection {
  return {
    title: 'Labor Rates Breakdown',
    headers: buildRateBreakdownHeaders(),
    *rows() {
      for (const [person, { breakdowns = {} }] of partsOf(totals, people)) {
        yield* getRatesBreakdownValues(breakdowns, person, tasks, country, format, timeFormat);
      }
    },
  };
}

/** The people who have a part in some totals, each with that part. */
function partsOf({ employeeTotals }: TotalsData, people: readonly Employee[]): [Employee, TotalsData][] {
  // Walks the people, not the totals, so rows keep the order of the list, and totals of an id
  // outside it are passed over.
  return people.flatMap((person): [Employee, TotalsData][] => {
    const own = employeeTotals?.[person.id];
    return own ? [[person, own]] : [];
  });
}

function sortedBy<Item>(items: Record<string, Item> | undefined, nameOf: (key: string) => string): [string, Item][] {
  // The fixed 'en' makes the order independent of the machine's language, and the stable sort
  // leaves equal names in key order. The comparison is by text, so `Job 10` precedes `Job 9`.
  return Object.entries(items ?? {}).sort(([a], [b]) => nameOf(a).localeCompare(nameOf(b), 'en'));
}
