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
export {
  acceptCompanyInviteLink,
  createCompanyInviteLink,
  getCompanyInviteLink,
  inviteLinkDeleted,
} from './companies/inviteLinks';
export { joinCompany } from './companies/joinCompany';
export { leaveCompany } from './companies/leaveCompany';
export { companyWritten, emailInvitesWritten, memberWritten, wageWritten } from './companies/triggers';
export { chatDeleted, chatWritten, messageWritten, teamMessageWritten } from './chat/triggers';
export { lateHoursWritten } from './days/lateHours';
export { deviceTokenWritten } from './accounts/deviceTokens';
export { createEmailLink } from './accounts/emailLinks';
export { folderWritten } from './files/folders';
export { generateHereOAuthToken } from './geocoding/geocoding';
export { invoiceDeleted } from './invoices/claimNumber';
export { sendOutbox } from './outgoing/outbox';
export { holidayWritten, jobWritten, scheduleWritten, taskWritten, timeOffWritten, workDayWritten } from './records';
export { holidayPaid, leavePaid, workDaysPaid } from './timeOff/payMarks';
export { totalsChanged } from './totals/changes';
export { getWorkDayTotals } from './totals/getWorkDayTotals';
export { checkCompanies, cleanUp, forgetTotals } from './upkeep';
