/** A record id: groups of four random hexadecimal digits. Phones install the secure source `crypto` at their start. */
export function generateUid(groups = 9): string {
  return Array.from(crypto.getRandomValues(new Uint16Array(groups)), (group) =>
    group.toString(16).padStart(4, '0'),
  ).join('');
}

export function generateSixDigitPin(): string {
  return Array.from(crypto.getRandomValues(new Uint32Array(6)), (number) => number % 10).join('');
}

// Each screen that shows days has listeners of its own, so that no screen replaces another's.

export function getRecordedDatesListenerId(screenId = 'general'): string {
  return `recordedDates-${screenId}`;
}

export function getHolidaysListenerId(screenId: string): string {
  return `holidays-${screenId}`;
}
