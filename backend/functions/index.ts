export { api } from './api';
export { addCompany } from './companies/addCompany';
export { deleteAccount } from './companies/deleteAccount';
export { continueDeletions, deletionQueued } from './companies/deletion';
export {
  acceptCompanyEmailInvite,
  cancelCompanyEmailInvite,
  loadCompanyInvites,
  sendCompanyEmailInvite,
} from './companies/emailInvites';
export { acceptCompanyInviteLink, createCompanyInviteLink, getCompanyInviteLink } from './companies/inviteLinks';
export { joinCompany } from './companies/joinCompany';
export { leaveCompany } from './companies/leaveCompany';
export { companyWritten, emailInvitesWritten, memberWritten, wageWritten } from './companies/triggers';
export { deviceTokenWritten } from './deviceTokens';
export { createEmailLink } from './emailLinks';
export { generateHereOAuthToken } from './geocoding';
export { sendOutbox } from './outgoing/outbox';
export { checkMembers, cleanUp } from './upkeep';
