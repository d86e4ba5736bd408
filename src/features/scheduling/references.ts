import type { Holiday } from '@/domain/records/holiday';
import { collectionOf } from '@/services/firebase/firestore';

/** By day. */
export const holidaysOf = (pin: string) => collectionOf<Holiday>(`CompanyHolidays/${pin}/Holidays`);
