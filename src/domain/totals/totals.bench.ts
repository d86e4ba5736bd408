// Run by hand: npx tsx src/domain/totals/totals.bench.ts
import { addDays } from '../dates/dates';
import type { Company } from '../records/company';
import type { Employee } from '../records/people';
import type { WorkDayTask } from '../records/task';
import type { WorkDay } from '../records/workDay';
import { calculateWorkDayTotals } from './calculateWorkDayTotals';

/**
 * Weekly overtime, a limit on paid break minutes and a shift premium are switched on together, so
 * that the measured count goes through the splitting and rating of pieces and not just through
 * sums.
 */
const company: Company = {
  pin: 'company',
  owner: 'owner',
  name: 'Company',
  payPeriod: 'biWeekly',
  cutOffs: ['2024-03-16'],
  overtimeSettings: { enabled: true, type: 'weekly', cutOffHours: 40, percentIncrease: 1.5 },
  paidBreaks: { enabled: true, allPaid: false, durationMins: '15' },
  shiftPremiums: [{ startTime: '14:00:00', endTime: '22:00:00', percentIncrease: 10 }],
  premiumsWithOvertime: true,
};

const tasks: Record<string, WorkDayTask> = {};
// Task 0 is billable, task 1 changes the base wage and task 2 does neither.
for (let index = 0; index < 3; index++) {
  tasks[id('task', index)] = {
    id: id('task', index),
    title: 'Task',
    description: '',
    color: '#000000',
    billable: index === 0,
    billableRate: '60',
    modifiesBaseWage: index === 1,
    baseWageModifierType: 'flatAmount',
    baseWageModifierValue: '2',
  };
}

// These calls run while the module loads. They have to stay below company and tasks, which are
// constants and cannot be read earlier, whereas the functions further down are hoisted.
measure('200 employees, 14 days, 3 task runs a day, 1 premium', 200, 14);
measure('1 employee, 1 year, 3 task runs a day, 1 premium', 1, 365);

function measure(title: string, people: number, days: number): void {
  const employees: Record<string, Employee> = {};
  const data: WorkDay[] = [];
  for (let person = 0; person < people; person++) {
    const employeeID = id('employee', person);
    employees[employeeID] = { id: employeeID, name: 'Employee', wage: String(20 + (person % 5)) };
    // Start hours are staggered by 0 to 3, so shifts begin between 07:00 and 10:00 and end between
    // 15:00 and 18:00. Each of them crosses the premium's start at 14:00.
    for (let day = 0; day < days; day++) data.push(makeWorkDay(employeeID, addDays('2024-03-03', day), person % 4));
  }
  const run = () => calculateWorkDayTotals({ data, company, employees, workDayTasksCache: tasks });
  // Records are built beforehand and stay outside the timing. The first run includes the engine's
  // warm-up, so it is reported apart from the best of the 20.
  const times = Array.from({ length: 20 }, () => {
    const start = performance.now();
    run();
    return performance.now() - start;
  });
  const [first = 0] = times;
  const best = Math.min(...times);
  // One more untimed run gives the size, counted in thousands of characters of JSON.
  const size = JSON.stringify(run()).length / 1000;
  console.log(`${title}: first ${first.toFixed(1)} ms, best ${best.toFixed(1)} ms, ${size.toFixed(0)} kB`);
}

function makeWorkDay(employeeID: string, day: string, startHour: number): WorkDay {
  // The latest hour is 15 + 3 = 18, so the text stays a valid time of the same day.
  const at = (hour: number) => `${day}T${String(startHour + hour).padStart(2, '0')}:00:00-05:00`;
  return {
    id: `${employeeID}-${day}`,
    employeeID,
    company: company.pin,
    date: day,
    queryDate: day,
    duration: 8 * 3_600_000,
    startTime: at(7),
    endTime: at(15),
    lunchTime: '30',
    tasks: Object.keys(tasks).map((taskId, index) => ({
      id: `${index}`,
      taskId,
      duration: 2 * 3_600_000,
      startTime: at(8 + 2 * index),
      endTime: at(10 + 2 * index),
    })),
  };
}

function id(kind: string, index: number): string {
  return `${kind}-${index}`.padEnd(36, '0');
}
