const GENERAL = [
  'Simplify employee time tracking.',
  'Track labor costs and job progress.',
  'Save time on payroll tasks.',
  'Improve team communication.',
];

const BY_INTEREST: Partial<Record<string, string>> = {
  gps: 'Pinpoint clock-in locations with GPS.',
  'photo-clock-in': 'Ensure accountability with photo clock-ins.',
  scheduling: 'Manage employee schedules.',
  'time-off': 'Approve time-off requests.',
};

/** Always four: the owner's interests take the places of the last general lines. */
export function welcomeLines(interests: readonly string[] | null): string[] {
  const chosen = (interests ?? []).flatMap((interest) => BY_INTEREST[interest] ?? []);
  return [...GENERAL.slice(0, GENERAL.length - chosen.length), ...chosen];
}
