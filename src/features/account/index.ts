export { listenCompany } from './listeners/company';
export { listenToCompanyAccess } from './listeners/companyAccess';
export { listenToCompanyInvites, listenToPendingEmailInvites } from './listeners/emailInvites';
export { deliverRecords } from './listeners/liveRecords';
export {
  readCompany,
  saveSettings,
  setGpsSetting,
  type SettingsEdit,
  updateCompany,
  updateCompanyFeature,
} from './operations/company';
export { acceptCompanyEmailInvite, acceptCompanyInviteLink, loadCompanyInvites } from './operations/companyInvites';
export { cancelCompanyEmailInvite, inviteCompanyEmails, resendCompanyEmailInvite } from './operations/emailInvites';
export { createCompanyInviteLink, deleteCompanyInviteLink, loadCompanyInviteLink } from './operations/inviteLinks';
export { addCompany, leaveCompany } from './operations/membership';
export { signUp } from './operations/signIn';
export { beforeSignOut, deAuth } from './operations/signOut';
