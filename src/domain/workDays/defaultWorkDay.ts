import { generateUid } from '../utils/ids';
import type { WorkDay } from '../records/workDay';

export function buildDefaultWorkDay(
  companyPin: string,
  employeeId: string,
  day: string,
  submittedBy: string,
  extra?: Partial<WorkDay>,
): WorkDay {
  return {
    id: generateUid(),
    employeeID: employeeId,
    date: day,
    queryDate: day,
    duration: 0,
    submittedBy,
    company: companyPin,
    updatedAt: Date.now(),
    ...extra,
  };
}
