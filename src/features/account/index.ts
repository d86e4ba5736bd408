export { listenCompany } from './listeners/company';
export { listenToCompanyAccess } from './listeners/companyAccess';
export { deliverRecords } from './listeners/liveRecords';
export {
  readCompany,
  setGpsSetting,
  updateCompany,
  updateCompanyFeature,
  updateCompanyFeatures,
} from './operations/company';
export { acceptCompanyEmailInvite, listenToCompanyInvites, loadCompanyInvites } from './operations/companyInvites';
export {
  cancelCompanyEmailInvite,
  inviteCompanyEmails,
  listenToPendingEmailInvites,
  resendCompanyEmailInvite,
} from './operations/emailInvites';
export { reloadUser, resetPassword, verifyEmail } from './operations/emailLinks';
export {
  acceptCompanyInviteLink,
  createCompanyInviteLink,
  deleteCompanyInviteLink,
  loadCompanyInviteLink,
} from './operations/inviteLinks';
export { addCompany, joinCompany, leaveCompany } from './operations/membership';
export { login, signUp } from './operations/signIn';
export { beforeSignOut, deAuth } from './operations/signOut';
export { confirmWithProvider, signInWithApple, signInWithGoogle } from './operations/socialSignIn';
export { setTestAccountPicker } from './operations/testAccounts';
export { updateEmployeeEmail } from './operations/updateEmployeeEmail';
