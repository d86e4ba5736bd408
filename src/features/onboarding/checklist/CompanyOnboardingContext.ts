import { createContext } from 'react';
import type { CompanyOnboardingChecklistSteps } from '@/domain/constants';
import type { Checklist } from '../checklistSteps';

interface CompanyOnboarding {
  /** That of the active company, while it is open and the user is an admin. */
  checklist: Checklist | null;
  /** Ticks a step of the company's set-up checklist, if one is open. It never fails, and nobody waits for it. */
  completeStep: (step: CompanyOnboardingChecklistSteps) => void;
}

/** Outside of a provider there is no checklist. */
export const CompanyOnboardingContext = createContext<CompanyOnboarding>({ checklist: null, completeStep: () => {} });
