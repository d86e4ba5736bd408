/*
 * Keeps the active company's checklist in state and shares it through the context. An admin's PIN
 * starts an effect that loads the operations and follows the checklist, whose callbacks then set
 * or clear the state. A ticked step is not entered in the state here: it is written to the
 * database and comes back through the follower.
 */
import { type ReactNode, Suspense, useEffect, useMemo, useState } from 'react';
import { useOnChange } from '@/components/hooks/hooks';
import { lazyView } from '@/components/hosts/lazyView';
import { CompanyOnboardingChecklistSteps as Steps } from '@/domain/constants';
import { lazyLoadModule } from '@/domain/platform/modules';
import { useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin, selectEmployeeCount } from '@/store/selectors';
import { type Checklist, isStepComplete } from '../checklistSteps';
import { CompanyOnboardingContext } from './CompanyOnboardingContext';

const OnboardingSuccessModal = lazyView(() => import('./OnboardingSuccessModal'), 'OnboardingSuccessModal');

/** Follows the set-up checklist of the active company for its admins, and congratulates them when it is done. */
export function CompanyOnboardingProvider({ children }: { children: ReactNode }) {
  // Undefined for anyone but an admin, which switches off following and ticking alike.
  const pin = useAppSelector((state) => (isAdmin(state) ? getCompany(state).pin : undefined));
  // The PIN is kept beside the checklist, to tell whose it is after a change of company.
  const [open, setOpen] = useState<{ pin: string; checklist: Checklist }>();
  const [complete, setComplete] = useState(false);

  useEffect(() => {
    if (!pin) return undefined;
    const following = loadOperations().then(({ followChecklist }) =>
      followChecklist(pin, {
        onOpen: (checklist) => setOpen({ pin, checklist }),
        onClosed(isDone) {
          setOpen(undefined);
          setComplete(isDone);
        },
      }),
    );
    following.catch(ignore);
    // The operations may still be loading at this point. Stopping is therefore chained to the same
    // promise, and a follower that starts late is stopped at once.
    return () => {
      following.then((stop) => stop(), ignore);
      setOpen(undefined);
    };
  }, [pin]);

  const onboarding = useMemo(() => {
    // The first render after a change of PIN comes before the effect's cleanup, so the old
    // checklist is still in the state. Comparing the PINs hides it.
    const checklist = open && open.pin === pin ? open.checklist : null;
    const completeStep = (step: Steps) => {
      // A step that is already ticked is not written or tracked again.
      if (!pin || !checklist || isStepComplete(checklist, step)) return;
      loadOperations()
        .then(({ completeCompanyOnboardingStep }) => completeCompanyOnboardingStep(pin, step))
        .catch(ignore);
    };
    return { checklist, completeStep };
  }, [open, pin]);

  // Somebody who joins by PIN needs no invitation.
  const employeeCount = useAppSelector(selectEmployeeCount);
  // Every count above 0 passes, so it is the check in `completeStep` that keeps later employees
  // from causing another write.
  useOnChange(employeeCount, (count) => count > 0 && onboarding.completeStep(Steps.INVITE_EMPLOYEES));

  return (
    <CompanyOnboardingContext value={onboarding}>
      {children}
      <Suspense>{complete && <OnboardingSuccessModal onClose={() => setComplete(false)} />}</Suspense>
    </CompanyOnboardingContext>
  );
}

/** They bring the databases, which the sign-in page does without. */
const loadOperations = () => lazyLoadModule(() => import('../operations/checklist'));

/** A step that could not be ticked stays open. */
function ignore(): void {}
