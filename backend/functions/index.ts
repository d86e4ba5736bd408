export { api } from './api';
export { addCompany } from './companies/addCompany';
export {
  acceptCompanyEmailInvite,
  cancelCompanyEmailInvite,
  loadCompanyInvites,
  sendCompanyEmailInvite,
} from './companies/emailInvites';
export { acceptCompanyInviteLink, createCompanyInviteLink, getCompanyInviteLink } from './companies/inviteLinks';
export { joinCompany } from './companies/joinCompany';
export { leaveCompany } from './companies/leaveCompany';
export { createEmailLink } from './emailLinks';
export { generateHereOAuthToken } from './geocoding';
export { sendOutbox } from './outgoing/outbox';
