import { createContext } from 'react';
import type { CompanyOnboardingChecklistSteps } from '@/domain/constants';

interface CompanyOnboarding {
  /** Ticks a step of the company's set-up checklist, if one is open. It never fails, and nobody waits for it. */
  completeStep: (step: CompanyOnboardingChecklistSteps) => void;
}

/** Outside of a provider there is no checklist. */
export const CompanyOnboardingContext = createContext<CompanyOnboarding>({ completeStep: () => {} });
