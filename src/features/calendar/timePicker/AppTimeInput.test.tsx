/*
 * Drives the time field and its picker as a user would, by role and label, and checks the wall
 * time handed to `onChangeTime`. `open` renders a field at 15:10 on 5 March 2024, opens the picker
 * and returns a list that grows when a time is confirmed, so it is read after the press on
 * Confirm. Typed entry starts with a press on Keyboard; `type` then sets a text in one go, while
 * `typeKeys` goes key by key and follows the focus. Other tests turn the clock by keys or taps.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { wallClock } from '@/domain/dates/dates';
import { follow24HourSwitch } from '@/domain/dates/localizedDates';
import { AppTimeInput } from './AppTimeInput';

beforeEach(() => {
  // The switch and the stored input type outlive a test. Left at 'keyboard', the picker would open
  // with the fields and offer no Keyboard button to press. Returning the promise makes the runner
  // wait until the storage is empty.
  follow24HourSwitch(false);
  return AsyncStorage.clear();
});

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

/** All that a browser tells of it, at one place of the page. */
function tap(target: HTMLElement) {
  const place = { clientX: 150, clientY: 120, pageX: 150, pageY: 120 };
  const touches = [{ ...place, identifier: 1, target }];
  fireEvent.pointerDown(target, place);
  fireEvent.touchStart(target, { touches, changedTouches: touches, targetTouches: touches });
  // Once the finger is lifted it is no longer among `touches`, but `changedTouches` still names
  // it. The mouse events come after the touch, in the order in which browsers send them.
  fireEvent.touchEnd(target, { touches: [], changedTouches: touches, targetTouches: [] });
  for (const event of [fireEvent.mouseDown, fireEvent.mouseUp, fireEvent.click]) event(target, { ...place, detail: 1 });
}

function open(pressOn: (field: HTMLElement) => void = fireEvent.click) {
  // Handed out while still empty. Callers keep the same array, which `onChangeTime` fills later,
  // so an empty one also proves that nothing was confirmed yet.
  const picked: string[] = [];
  renderInScreen(
    <AppTimeInput
      title="Start"
      time="2024-03-05 15:10"
      modalProps={{ showDate: true }}
      onChangeTime={(time) => picked.push(wallClock(time).format('MM-DD HH:mm'))}
    />,
  );
  // The name of the field goes on with the time it shows, so only its beginning is matched.
  pressOn(screen.getByRole('button', { name: /^Start, / }));
  return picked;
}

function type(name: string, value: string) {
  const field = screen.getByRole('textbox', { name });
  // These events run the handlers without moving `document.activeElement`, so `type` works on a
  // named field and cannot be mixed freely with `typeKeys`, which asks where the focus is.
  fireEvent.focus(field);
  fireEvent.change(field, { target: { value } });
  fireEvent.blur(field);
}

test.each([
  [[['Hours', '7']], null, '03-05 19:10'],
  [[['Hours', '7']], 'AM', '03-05 07:10'],
  [[['Hours', '99']], null, '03-05 21:09'],
  [[['Hours', '24']], 'PM', '03-05 12:10'],
  [
    [
      ['Hours', '24'],
      ['Hours', '3'],
    ],
    null,
    '03-05 03:10',
  ],
  [[['Hours', '8:30']], null, '03-05 20:30'],
  [[['Minutes', '75']], null, '03-05 15:59'],
  [[['Minutes', '-5']], null, '03-05 15:00'],
  [[['Minutes', '.5']], null, '03-05 15:00'],
  [[['Minutes', '.']], null, '03-05 15:10'],
])('typing %j at 3:10pm, then %s, gives %s', (entries, half, time) => {
  // An hour alone stays in the afternoon: 7 gives 19:10, and AM pressed afterwards makes it 07:10.
  // 24 is midnight, which lies in the morning, so a 3 typed next gives 03:10. 99 is split into 9
  // and 9, hence 21:09. Minutes are held within 0 and 59, and a lone "." leaves them at 10.
  const picked = open();
  press('Keyboard');
  for (const [field = '', text = ''] of entries) type(field, text);
  if (half) press(half);
  press('Confirm');
  expect(picked).toEqual([time]);
});

test('a leading zero leaves room for the second digit in the afternoon', () => {
  const picked = open();
  press('Keyboard');
  const hours = screen.getByRole<HTMLInputElement>('textbox', { name: 'Hours' });
  fireEvent.focus(hours);
  // Grows the text from "0" to "04", cut at `maxLength` because a value set by script ignores that
  // limit. Were the lone 0 taken as midnight, the 4 would end up in the morning as 04:10.
  for (const digit of '04')
    fireEvent.change(hours, { target: { value: (hours.value + digit).slice(0, hours.maxLength) } });
  press('Confirm');
  expect(picked).toEqual(['03-05 16:10']);
});

test('after a press on the keyboard, the first digit is that of the hours', async () => {
  const picked = open();
  press('Keyboard');
  // The hours get the focus with a delay. Without this turn of the timers, `typeKeys` would write
  // to whatever had the focus before.
  await act(() => new Promise((resolve) => setTimeout(resolve, 0)));
  typeKeys('830');
  press('Confirm');
  expect(picked).toEqual(['03-05 20:30']);
});

test('whoever goes to the minutes at once types those', async () => {
  const picked = open();
  press('Keyboard');
  // Moves the focus before the delayed one is due. Should that still pull it back to the hours,
  // "30" would land there.
  act(() => screen.getByRole('textbox', { name: 'Minutes' }).focus());
  await act(() => new Promise((resolve) => setTimeout(resolve, 0)));
  typeKeys('30');
  press('Confirm');
  expect(picked).toEqual(['03-05 15:30']);
});

test('a colon leads from the hours to the minutes', () => {
  open();
  press('Keyboard');
  const hours = screen.getByRole('textbox', { name: 'Hours' });
  act(() => hours.focus());
  // `fireEvent` returns false when the default was prevented, so the colon moves the focus and is
  // not written into the hours.
  expect(fireEvent.keyDown(hours, { key: ':' })).toBe(false);
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Minutes' }));
});

/** Key by key, wherever the focus is by then; "@" is a click there. */
function typeKeys(keys: string) {
  for (const key of keys) {
    // Asked anew for each key, as the key before may have led on to the minutes. In `keys`, "\t"
    // goes to the minutes, "\b" deletes the last character and "\n" is Enter. Other characters are
    // written only if their keydown was not prevented.
    const field = document.activeElement as HTMLInputElement;
    if (key === '\t') act(() => screen.getByRole('textbox', { name: 'Minutes' }).focus());
    else if (key === '\b') fireEvent.change(field, { target: { value: field.value.slice(0, -1) } });
    else if (key === '\n') fireEvent.keyDown(field, { key: 'Enter' });
    else if (key === '@') fireEvent.click(field);
    else if (fireEvent.keyDown(field, { key }))
      fireEvent.change(field, { target: { value: (field.value + key).slice(0, field.maxLength) } });
  }
}

describe.each([
  ['830', '20:30', '08:30'],
  ['0830', '20:30', '08:30'],
  ['8.30', '20:30', '08:30'],
  ['8,30', '20:30', '08:30'],
  ['8 30', '20:30', '08:30'],
  ['08\t30', '20:30', '08:30'],
  ['08:30', '20:30', '08:30'],
  ['430', '16:30', '04:30'],
  ['130', '13:30', '01:30'],
  ['1030', '22:30', '10:30'],
  ['1245', '12:45', '12:45'],
  ['1645', '16:45', '16:45'],
  ['83045', '20:30', '08:30'],
  ['1.305', '13:30', '01:30'],
  ['.30', '15:30', '15:30'],
  ['0.30', '12:30', '00:30'],
  ['230\t45', '14:45', '02:45'],
  ['083\b', '20:10', '08:10'],
  ['0830\b\b', '20:10', '08:10'],
  ['8:30\b\b', '20:10', '08:10'],
  ['8\b', '15:10', '15:10'],
  ['8\n', '20:10', '08:10'],
  ['16@17', '17:10', '17:10'],
  ['17@8', '20:10', '08:10'],
  ['0830@9', '21:30', '09:30'],
  ['8:45@3\b', '20:45', '08:45'],
])('%j typed at 3:10pm', (keys, onHalfDay, onFullDay) => {
  // On a 12-hour clock "830" stays in the afternoon as 20:30, on a 24-hour clock it is 08:30 as
  // written. "1645" names its half itself and is 16:45 on both. Digits taken back restore the old
  // minutes: "083" and a deletion give 20:10.
  test.each([
    [false, onHalfDay],
    [true, onFullDay],
  ])('on a 24-hour clock (%s) is %s, and shows its minutes', (is24HourClock, time) => {
    follow24HourSwitch(is24HourClock);
    const picked = open();
    press('Keyboard');
    act(() => screen.getByRole('textbox', { name: 'Hours' }).focus());
    typeKeys(keys);
    const { value, placeholder } = screen.getByRole<HTMLInputElement>('textbox', { name: 'Minutes' });
    // A field that has the focus but no text yet is empty and shows its minutes as the
    // placeholder, so either one counts.
    expect(value || placeholder).toBe(time.slice(-2));
    press('Confirm');
    expect(picked).toEqual([`03-05 ${time}`]);
  });
});

test('a corrected hour stays in the half of the day that was chosen, also while its field has the focus', () => {
  const picked = open();
  press('Keyboard');
  const hours = screen.getByRole('textbox', { name: 'Hours' });
  fireEvent.focus(hours);
  press('AM');
  // Passes through "12", which in the morning means hour 0, and back to "1". None of these steps
  // may lose the AM chosen before, or 11 would come out as 23:10.
  for (const value of ['1', '12', '1', '11']) fireEvent.change(hours, { target: { value } });
  press('Confirm');
  expect(picked).toEqual(['03-05 11:10']);
});

test.each([
  ['12', 'AM', '30', '00:30'],
  ['16', 'AM', '45', '04:45'],
  ['', 'AM', '830', '08:30'],
])('%j, %s and %j typed without leaving the hours is %s', (hour, half, rest, time) => {
  const picked = open();
  press('Keyboard');
  act(() => screen.getByRole('textbox', { name: 'Hours' }).focus());
  typeKeys(hour);
  // This click does not move the focus, so the rest is typed where the hour left off. AM turns 12
  // into 0 and 16 into 4, and the digits that follow must be read as minutes: "16", AM, "45" is
  // 04:45.
  press(half);
  typeKeys(rest);
  press('Confirm');
  expect(picked).toEqual([`03-05 ${time}`]);
});

test('Enter confirms once the half of the day is pressed, and leads from the hours to the minutes before', () => {
  const picked = open();
  const pressEnter = () => {
    // The focused element is looked up separately for keydown and keyup, since the keydown may
    // already have moved the focus.
    fireEvent.keyDown(document.activeElement!, { key: 'Enter' });
    fireEvent.keyUp(document.activeElement!, { key: 'Enter' });
  };
  press('Keyboard');
  act(() => screen.getByRole('textbox', { name: 'Hours' }).focus());
  typeKeys('8');
  pressEnter();
  expect(picked).toEqual([]);
  // `press` alone would leave the focus in the minutes. With it on the button, no text field holds
  // back the Enter that confirms.
  act(() => screen.getByRole('button', { name: 'AM' }).focus());
  press('AM');
  pressEnter();
  expect(picked).toEqual(['03-05 08:10']);
});

test('the clock is turned by keys, on a day chosen in between', () => {
  const picked = open();
  const turn = (...keys: string[]) => keys.forEach((key) => fireEvent.keyDown(screen.getByRole('slider'), { key }));
  // Up makes the hour 16, Enter turns to the minutes, Down makes them 9.
  turn('ArrowUp', 'Enter', 'ArrowDown');
  press('Mar 5th');
  press('Friday, March 8, 2024');
  // This is the Confirm of the day's dialog, as the content of the time picker is hidden
  // meanwhile. The time is confirmed by the Enter after it.
  press('Confirm');
  turn('Enter');
  expect(picked).toEqual(['03-08 16:09']);
});

test("a finger's double tap on the field turns no clock, and one on an hour leaves the minutes", () => {
  // Only the `performance` clock is faked: advancing it sets the time measured between taps, while
  // real timers run on.
  vi.useFakeTimers({ toFake: ['performance'] });
  const picked = open(tap);
  // Follows the tap that opened the picker at once and at the same place, as the second half of a
  // double tap. The hour must come from the tap 600 ms later.
  tap(screen.getByRole('slider'));
  vi.advanceTimersByTime(600);
  tap(screen.getByRole('slider', { name: 'Hours' }));
  const minutes = screen.getByRole('slider', { name: 'Minutes' });
  tap(minutes);
  expect(minutes.getAttribute('aria-valuenow')).toBe('10');
  // Whoever goes on tapping there means the minutes.
  vi.advanceTimersByTime(250);
  tap(minutes);
  vi.advanceTimersByTime(250);
  tap(minutes);
  press('Confirm');
  expect(picked).toEqual(['03-05 16:18']);
});

test('it opens with the fields once they were chosen, and a field left empty shows its time again', async () => {
  await AsyncStorage.setItem('SAVED_INPUT_TYPE', 'keyboard');
  open();
  // The stored choice is read asynchronously, so the fields appear some time after the picker
  // opens.
  const hours = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Hours' });
  fireEvent.focus(hours);
  expect(hours.value).toBe('');
  fireEvent.blur(hours);
  expect(hours.value).toBe('03');
});
