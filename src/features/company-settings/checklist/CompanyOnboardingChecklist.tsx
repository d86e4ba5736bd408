import { type Ref, Suspense, use } from 'react';
import { lazyView } from '@/components/hosts/lazyView';
import { CompanyOnboardingContext } from '@/features/onboarding/views';
import type { ChecklistHandle } from './CompanyOnboardingChecklistController';

// Few companies have one open, and it brings three forms.
const Controller = lazyView(
  () => import('./CompanyOnboardingChecklistController'),
  'CompanyOnboardingChecklistController',
);

/** The floating button of the set-up checklist with its sheet and dialogs, while the company's checklist is open. */
export function CompanyOnboardingChecklist({ innerRef }: { innerRef?: Ref<ChecklistHandle> }) {
  const { checklist } = use(CompanyOnboardingContext);
  return <Suspense>{checklist && <Controller checklist={checklist} ref={innerRef} />}</Suspense>;
}
