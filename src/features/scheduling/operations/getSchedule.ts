import type { Schedule } from '@/domain/records/schedule';
import { readValue } from '@/services/firebase/database';

/** Null when there is none. */
export const getSchedule = (pin: string, id: string) => readValue<Schedule>(`Schedules/${pin}/${id}`);
