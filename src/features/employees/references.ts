import { orderByChild, query, ref } from 'firebase/database';
import { database } from '@/services/firebase/database';

export const membersOf = (pin: string) => query(ref(database(), `CompaniesUsers/${pin}`), orderByChild('name'));
