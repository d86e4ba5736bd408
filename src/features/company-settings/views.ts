export { CompanyOnboardingChecklist } from './checklist/CompanyOnboardingChecklist';
