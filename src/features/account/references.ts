import { doc } from 'firebase/firestore';
import type { CompanyEmailInvite } from '@/domain/records/invitations';
import { collectionOf } from '@/services/firebase/firestore';

/** Whom companies have invited, by company. */
export const emailInvites = () => collectionOf<CompanyEmailInvite>('CompanyEmailInvites');

export const emailInvitesOf = (pin: string) => doc(emailInvites(), pin);
