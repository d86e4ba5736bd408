import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { EditHistoryEntry } from '@/domain/records/workDay';
import { openRows } from './embeddedFirebase/realtime/rows';
import { openStore } from './embeddedFirebase/store';

test('whoever asks why a clock has ended reads who has pressed what, also while the server runs', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ovanto-'));
  const store = openStore(folder);
  const rows = openRows(store);
  const at = (time: string) => `2024-03-05T${time}:00Z`;
  const press = (employeeId: string, event: EditHistoryEntry['event'], time: string) => ({
    employeeId,
    event,
    clock: 'shift',
    time: at(time),
    timestamp: Date.parse(at(time)),
  });
  const shift = {
    id: 'shift',
    employeeID: 'ben',
    queryDate: '2024-03-05',
    startTime: at('08:00'),
    endTime: at('12:05'),
    duration: 245 * 60_000,
    editHistory: [press('ben', 'startingTimer', '08:00'), press('olivia', 'endingTimer', '12:05')],
  };
  const records = {
    'Companies/acme': { owner: 'olivia', displayName: 'Olivia' },
    'CompaniesUsers/acme/ben': { id: 'ben', name: 'Ben' },
    'WorkDays/acme/ben/shift': { queryDate: '2024-03-05' },
    'WorkDaysMaster/acme/shift': shift,
  };
  await store.write(() => {
    for (const [path, record] of Object.entries(records))
      rows.save(path.split('/'), JSON.stringify(record), () => null);
  });
  const command = ['--import', 'tsx', join(import.meta.dirname, 'why.ts'), 'ben', '2024-03-05'];
  const told = execFileSync(process.execPath, command, { env: { ...process.env, DATA_DIR: folder }, encoding: 'utf8' });
  store.close();
  rmSync(folder, { recursive: true });
  expect(told).toMatch(/^08:00 {2}Ben: Clock In A +→ A 08:00 to now$/m);
  expect(told).toMatch(/^12:05 {2}Olivia: Clock Out A +→ A 08:00 to 12:05$/m);
});
