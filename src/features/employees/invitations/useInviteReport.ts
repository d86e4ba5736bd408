import { use } from 'react';
import { CompanyOnboardingChecklistSteps } from '@/domain/constants';
import { CompanyOnboardingContext } from '@/features/onboarding/views';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { notify } from '@/services/reporting/notify';

/** Tells the analytics and the set-up checklist how an invitation goes. */
export function useInviteReport(method: 'link' | 'email', placement: string | undefined) {
  const { completeStep } = use(CompanyOnboardingContext);
  const properties = { method, placement };
  return {
    started: () => void trackAmplitude(AmplitudeEvents.invite_employee_start, properties),
    succeeded() {
      completeStep(CompanyOnboardingChecklistSteps.INVITE_EMPLOYEES);
      void trackAmplitude(AmplitudeEvents.invite_employee_success, properties);
    },
    failed(error: unknown) {
      void trackAmplitude(AmplitudeEvents.invite_employee_failure, properties);
      notify(error);
    },
  };
}
