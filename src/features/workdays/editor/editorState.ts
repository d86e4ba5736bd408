import { instantOf, type OffsetTime, toDay } from '@/domain/dates/dates';
import { toMinutes } from '@/domain/pay/breakShares';
import type { WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { deepEqual } from '@/domain/utils/collections';
import { getHours, getMinutes } from '@/domain/utils/format';
import { changedFields } from '@/domain/utils/mergeChanges';
import { roundToQuarterHour } from '@/domain/workDays/clockTime';
import { getLunchTimeFromBreaks, tellMinutes } from '@/domain/workDays/durations';
import { moveToDay, withDay } from '@/domain/workDays/moveToDay';
import { readBreakMinutes } from '@/domain/workDays/shiftLog';
import type { PressedClockOut } from '../provider/pressedClockOut';
import { type PickedTime, type TimeField, withBreakTime, withinDay, withTime } from './editTimes';

export interface EditorState {
  /** The record as it was saved last, which every save is based on; none for a new work day. */
  opened?: WorkDay;
  /** The copy that edits change. */
  workDay: WorkDay;
  hours: string;
  minutes: string;
  /** The focused box, which shows nothing until something is typed. */
  emptied?: HoursField;
  hasTypedHours: boolean;
  /** Breaks that somebody has entered stand, whatever becomes of the times. */
  hasTypedBreaks?: boolean;
  /** Here, whatever day the planner behind happens to show. */
  isDayChosen?: boolean;
  /** Since they are being typed, the finished day has been clocked into again. */
  runsAgain?: boolean;
  /** The main button starts a timer instead of saving what is entered. */
  clockingIn: boolean;
  /** It would, but another clock seems to run. The device may only have an old copy of that. */
  isHeldUp?: boolean;
  /** The employee's running work day, when it is another one; null when there is none, undefined while that is not known. */
  workDayTimer?: WorkDay | null;
  /** The opened timer was deleted, or stopped by others where only they may correct it. */
  isOver: boolean;
  marks: Marks;
  sheet?: Sheet;
  /** A "Clock Out" that waits for the break which is asked for. */
  pressed?: PressedClockOut;
}

export type HoursField = 'hours' | 'minutes';

/** What a failed check shows in red. */
export interface Marks {
  startTimeIncomplete?: boolean;
  endTimeIncomplete?: boolean;
  lunchTimeIncomplete?: boolean;
  jobIncomplete?: boolean;
  /** Both by the index of the break. */
  breaksIncomplete?: Record<number, Record<TimeField, boolean>>;
  invalidBreakRanges?: Record<number, true>;
}

/** "clockOutBreak" asks for the break that a clock-out lacks, or that was mistyped with it. */
export type Sheet = 'date' | 'job' | 'notes' | 'tasks' | 'break' | 'clockOutBreak';

export type EditorAction =
  | { type: 'open'; record: WorkDay }
  | { type: 'timer'; timer: WorkDay | null }
  /** Others have ended the opened timer, and this is what remains to go on with. */
  | { type: 'ended'; record: WorkDay | null }
  | { type: 'date'; day: string }
  /** The shift has not ended days after its start. */
  | { type: 'endSooner' }
  | ({ type: 'time' } & PickedTime)
  | { type: HoursField | 'lunchTime'; text: string }
  | { type: 'focus' | 'blur'; field: HoursField }
  | { type: 'round' }
  | { type: 'addBreak' }
  | { type: 'breakTime'; index: number; field: TimeField; time: OffsetTime }
  | { type: 'deleteBreak'; index: number }
  /** Job, notes or tasks. While the clock runs they are written at once, and so are no unsaved change. */
  | { type: 'details'; changes: Partial<WorkDay> }
  | { type: 'clockingIn'; on: boolean }
  | { type: 'mark'; marks: Marks }
  | { type: 'show'; sheet: Sheet; pressed?: PressedClockOut }
  | { type: 'hide'; sheet: Sheet }
  | { type: 'submitBreak'; lunchTime: string };

export function constructState(record: WorkDay, isNew: boolean, pressed?: PressedClockOut): EditorState {
  const workDay = withDay(record);
  const { duration } = workDay;
  return {
    // An object of its own: saves tell one opening from the next by it.
    opened: isNew ? undefined : { ...workDay },
    workDay,
    hours: duration ? String(getHours(duration)) : '',
    minutes: duration ? String(getMinutes(duration)) : '',
    hasTypedHours: false,
    clockingIn: isNew,
    isOver: false,
    marks: {},
    ...(pressed && { sheet: 'clockOutBreak', pressed }),
  };
}

export function editorReducer(state: EditorState, action: EditorAction): EditorState {
  const next = reduce(state, action);
  // A task that waited for the clock-in has nothing to wait for.
  const isOver = wantsClock(state) && !wantsClock(next);
  const dropsTask = isOver && !next.workDay.startDate && next.workDay.activeTask;
  return dropsTask ? edit(next, { activeTask: null }) : next;
}

export const wantsClock = ({ clockingIn, isHeldUp }: EditorState) => clockingIn || isHeldUp === true;

export const hasUnsavedChanges = ({ opened, workDay, hasTypedHours }: EditorState): boolean =>
  opened !== undefined && (hasTypedHours || Object.keys(changedFields(opened, workDay)).length > 0);

/** Whoever enters hours does not clock in. */
const ENTERING = { clockingIn: false, isHeldUp: false };

const ANSWERED = { sheet: undefined, pressed: undefined };

function reduce(state: EditorState, action: EditorAction): EditorState {
  const { opened, workDay, marks } = state;
  const breaks = workDay.breaks ?? [];
  switch (action.type) {
    case 'open':
      return { ...constructState(action.record, false), workDayTimer: state.workDayTimer };
    case 'timer':
      return takeTimer(state, action.timer && withDay(action.timer));
    case 'ended':
      if (action.record) return goOnWith(state, withDay(action.record));
      // One that this form has ended goes on in it.
      return opened?.startDate ? { ...state, isOver: true } : state;
    case 'date': {
      // No clock starts on another day than today.
      const isEntering = !opened && action.day !== toDay();
      return { ...state, ...(isEntering && ENTERING), isDayChosen: true, workDay: moveToDay(workDay, action.day) };
    }
    case 'endSooner':
      return { ...state, workDay: withBreakWithin(withinDay(workDay), state) };
    case 'time': {
      const morning = opened?.endTime && toDay(opened.endTime);
      const isMoved = workDay.date === morning && workDay.date !== opened?.date;
      const changed = withBreakWithin(withTime(workDay, { ...action, isMoved }), state);
      return { ...edit(state, changed, { [`${action.field}Incomplete`]: false }), ...ENTERING };
    }
    case 'hours':
    case 'minutes': {
      const minutes = action.type === 'hours' && tellMinutes(action.text) ? '' : state.minutes;
      return { ...state, minutes, [action.type]: action.text, emptied: undefined, hasTypedHours: true, ...ENTERING };
    }
    case 'focus':
      return { ...state, emptied: action.field };
    case 'blur':
      return state.emptied === action.field ? { ...state, emptied: undefined } : state;
    case 'lunchTime':
      // A negative break would count as work.
      return toMinutes(action.text) < 0 ? state : withMinutes(state, action.text);
    case 'round':
      return roundTyped(state);
    case 'addBreak':
      return edit(state, { breaks: [...breaks, { startTime: '', endTime: '' }] });
    case 'breakTime': {
      const { index, field, time } = action;
      const missing = marks.breaksIncomplete?.[index];
      const breaksIncomplete = {
        ...marks.breaksIncomplete,
        ...(missing && { [index]: { ...missing, [field]: false } }),
      };
      const { [index]: _, ...invalidBreakRanges } = marks.invalidBreakRanges ?? {};
      const changed = breaks.map((entry, place) => (place === index ? withBreakTime(entry, field, time) : entry));
      return withBreaks(state, changed, { breaksIncomplete, invalidBreakRanges });
    }
    case 'deleteBreak':
      // The marks go by index, and would pass to the next break.
      return withBreaks(state, breaks.toSpliced(action.index, 1), { breaksIncomplete: {}, invalidBreakRanges: {} });
    case 'details': {
      const next = edit(state, action.changes, action.changes.jobId ? { jobIncomplete: false } : {});
      return opened?.startDate ? { ...next, opened: { ...opened, ...action.changes } } : next;
    }
    case 'clockingIn':
      return {
        ...edit(state, {}, { startTimeIncomplete: false, endTimeIncomplete: false, lunchTimeIncomplete: false }),
        clockingIn: action.on && !state.workDayTimer,
      };
    case 'mark':
      return { ...state, marks: action.marks };
    case 'show':
      return { ...state, sheet: action.sheet, pressed: action.pressed };
    case 'hide': {
      if (state.sheet !== action.sheet) return state;
      // Breaks that were not submitted must not ride along with the next save.
      const dropped = action.sheet === 'clockOutBreak' && { breaks: opened?.breaks, lunchTime: opened?.lunchTime };
      return {
        ...(dropped ? edit(state, dropped, { breaksIncomplete: {}, invalidBreakRanges: {} }) : state),
        ...ANSWERED,
      };
    }
    case 'submitBreak': {
      const isSum = action.lunchTime === getLunchTimeFromBreaks(breaks);
      const next = isSum ? edit(state, { lunchTime: action.lunchTime }) : withMinutes(state, action.lunchTime);
      return { ...next, ...ANSWERED };
    }
  }
}

/** Typed minutes go to the quarter hour. Those of an old day stay as they are until somebody changes them. */
export function roundTyped(state: EditorState): EditorState {
  const { opened, workDay } = state;
  const minutes = toQuarterHour(state.minutes, opened && constructState(opened, false).minutes) ?? '';
  // Those of a list of breaks are their sum.
  const lunchTime = workDay.breaks?.length ? null : toQuarterHour(workDay.lunchTime, opened?.lunchTime);
  const next = { ...state, minutes };
  return lunchTime && lunchTime !== workDay.lunchTime ? withMinutes(next, lunchTime) : next;
}

const toQuarterHour = (text?: string | null, before?: string | null) =>
  !text || text === before || Number.isNaN(Number(text)) ? text : String(roundToQuarterHour(Number(text)));

/** A break that was clocked, and not typed, takes no hours from a shift that is corrected to end before it. */
function withBreakWithin(changed: WorkDay, { workDay: before, opened, hasTypedBreaks }: EditorState): WorkDay {
  const { startTime, endTime, breaks } = changed;
  if (hasTypedBreaks || !opened?.timerStart || !startTime || !endTime || breaks?.length) return changed;
  // On another day, nothing was pressed.
  const isOfClock =
    instantOf(startTime) < instantOf(opened.endTime) && instantOf(opened.startTime) < instantOf(endTime);
  // Its end may have been unknown until now.
  const held = { ...before, endTime: before.endTime ?? opened.endTime };
  if (!isOfClock || toMinutes(held.lunchTime) !== readBreakMinutes(opened, held)) return changed;
  const minutes = readBreakMinutes(opened, changed);
  return minutes === toMinutes(held.lunchTime) ? changed : { ...changed, lunchTime: String(minutes) };
}

const edit = (state: EditorState, changes: Partial<WorkDay>, marks?: Marks): EditorState => ({
  ...state,
  workDay: { ...state.workDay, ...changes },
  marks: { ...state.marks, ...marks },
});

/** A list from the time when the company recorded break times would count instead of them. */
const withMinutes = (state: EditorState, lunchTime: string) =>
  edit({ ...state, hasTypedBreaks: true }, { lunchTime, breaks: null }, { lunchTimeIncomplete: false });

/** Minutes from the time before the company listed breaks stand as long as the list is empty. */
function withBreaks(state: EditorState, breaks: WorkDayBreak[], marks: Marks): EditorState {
  const { opened } = state;
  const isUnlisted = opened && !opened.breaks?.length && breaks.length === 0;
  const lunchTime = isUnlisted ? opened.lunchTime : getLunchTimeFromBreaks(breaks);
  return edit({ ...state, hasTypedBreaks: true }, { breaks, lunchTime }, marks);
}

/** Of two clock-ins one shift remains: from the earlier start, maybe under the other's id, and with the presses of both. */
export const isSameShift = (opened: WorkDay, timer: WorkDay | null): timer is WorkDay =>
  timer !== null &&
  (opened.startDate
    ? timer.id === opened.id || holdsPressesOf(opened, timer)
    : timer.id === opened.id && !isOldCopy(opened, timer));

/** Until the server answers, a device goes by what it remembers of a clock. */
const isOldCopy = (finished: WorkDay, { offline, updatedAt = 0 }: WorkDay) =>
  !offline && updatedAt < (finished.updatedAt ?? 0);

/** A shift before has none of them, and one after, to which some may have passed, starts later. */
const holdsPressesOf = (opened: WorkDay, timer: WorkDay) =>
  instantOf(timer.startDate) <= instantOf(opened.startDate) &&
  opened.editHistory?.some(({ timestamp }) => timer.editHistory?.some((press) => press.timestamp === timestamp)) ===
    true;

/** Follows the opened record while it runs, and notes any other timer. */
function takeTimer(state: EditorState, timer: WorkDay | null): EditorState {
  const { opened, workDay, hasTypedHours, runsAgain } = state;
  if (!opened && timer?.id === workDay.id) return state;
  const clocks = wantsClock(state);
  const next = { ...state, workDayTimer: timer, clockingIn: clocks && !timer, isHeldUp: clocks && timer !== null };
  if (!opened || !isSameShift(opened, timer)) return next;
  if (hasTypedHours) {
    if (runsAgain) return next;
    // The hours that are being typed are those from before.
    const { timerStart } = opened;
    const before = { ...timer, startDate: null, timerStart, editHistory: timer.editHistory?.slice(0, -1) };
    return { ...next, runsAgain: true, opened: before, workDay: rebase(workDay, opened, before) };
  }
  return { ...state, opened: timer, workDay: rebase(workDay, opened, timer), workDayTimer: null, clockingIn: false };
}

/** The shift that was running is finished; what was entered meanwhile stays. */
function goOnWith(state: EditorState, finished: WorkDay): EditorState {
  const { opened, workDay, workDayTimer, hasTypedHours, hours, minutes, sheet } = state;
  return {
    ...constructState(finished, false),
    ...(hasTypedHours && { hasTypedHours, hours, minutes }),
    workDay: opened ? rebase(workDay, opened, finished) : finished,
    workDayTimer,
    sheet,
  };
}

/** Lays what is unsaved over a newer version. Breaks from both sides add up. */
function rebase(held: WorkDay, opened: WorkDay, newer: WorkDay): WorkDay {
  const changes = changedFields(opened, held);
  if ('lunchTime' in changes) {
    const added = toMinutes(newer.lunchTime) - toMinutes(opened.lunchTime);
    if (added > 0) changes.lunchTime = String(toMinutes(held.lunchTime) + added);
  }
  if (changes.breaks) {
    const isEntered = (entry: WorkDayBreak) => !opened.breaks?.some((old) => deepEqual(old, entry));
    // Each stays in its place in the list, by which an open picker knows it.
    changes.breaks = changes.breaks.reduce(
      (breaks, entry, place) => (isEntered(entry) ? breaks.toSpliced(place, 0, entry) : breaks),
      newer.breaks ?? [],
    );
  }
  return { ...newer, ...changes };
}
