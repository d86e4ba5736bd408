import type { CompanyEmailInvite, Invitation } from '@/domain/records/invitations';
import { collectionOf, documentOf } from '@/services/firebase/firestore';

/** Whom a company has invited. */
export const emailInvitesOf = (pin: string) => documentOf<CompanyEmailInvite>(`CompanyEmailInvites/${pin}`);

export const invitations = () => collectionOf<Invitation>('Invitations');
