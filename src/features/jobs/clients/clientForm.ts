import type { Client } from '@/domain/records/client';
import { generateUid } from '@/domain/utils/ids';
import { timeOfCreation } from '@/services/firebase/serverTime';

export const createNewClient = (): Client => ({
  id: generateUid(),
  name: '',
  businessName: '',
  description: '',
  email: '',
  phoneNumber: '',
  address1: '',
  address2: '',
  city: '',
  state: '',
  postalCode: '',
  country: '',
  createdAt: timeOfCreation(),
});
