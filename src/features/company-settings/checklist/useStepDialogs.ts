import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { useBackPress } from '@/components/hooks/useBackPress';
import { CompanyOnboardingChecklistSteps as Steps } from '@/domain/constants';
import type { Company } from '@/domain/records/company';
import { updateCompany } from '@/features/account';
import { checklistSteps } from '@/features/onboarding';
import { CompanyOnboardingContext } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch } from '@/store/hooks';

interface StepDialog {
  step: Steps;
  loading?: boolean;
  hasFailed?: boolean;
}

/** Leads from one step's dialog to the next, and from the last to the invitations. */
export function useStepDialogs() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const alert = useAlert();
  const { completeStep } = use(CompanyOnboardingContext);
  const [dialog, setDialog] = useState<StepDialog>();
  const latest = useUpdatedRef(dialog);
  // The browser's Back would leave the dialog over another screen.
  const screen = use(NavigationContext);
  useEffect(() => screen?.addListener('blur', () => setDialog(undefined)), [screen]);
  // A sheet that began without a way out never closes by Android's back button.
  useBackPress(dialog?.hasFailed === true, () => setDialog(undefined));

  const startStep = (step: Steps | undefined) => {
    setDialog(undefined);
    if (!step || step === Steps.CREATE_COMPANY) return;
    // After the sheet before it has been told to close.
    setTimeout(() => {
      if (step === Steps.INVITE_EMPLOYEES) navigation.navigate('link-employee', { placement: 'onboarding' });
      else setDialog({ step });
    }, 1);
  };

  const change = (step: Steps, changes: Partial<StepDialog> | null) =>
    setDialog((shown) => (shown?.step !== step ? shown : changes ? { ...shown, ...changes } : undefined));

  const handleModalSubmit = async (step: Steps, values: Partial<Company>) => {
    change(step, { loading: true });
    const isSaved = await dispatch(updateCompany(values)).then(
      () => true,
      () => false,
    );
    if (!isSaved) {
      change(step, { loading: false, hasFailed: true });
      return alert(t('company:editing_error_title'), t('common:please_try_again'));
    }
    completeStep(step);
    if (latest.current?.step === step) startStep(stepAfter(step));
  };

  const dialogOf = (step: Steps) => {
    const own = dialog?.step === step ? dialog : undefined;
    return {
      visible: own !== undefined,
      loading: own?.loading,
      placement: 'onboarding' as const,
      onSave: (values: Partial<Company>) => void handleModalSubmit(step, values),
      // Saving is the way on; who cannot save must not be trapped.
      onRequestClose: own?.hasFailed ? () => change(step, null) : undefined,
    };
  };
  return { startStep, dialogOf };
}

const stepAfter = (step: Steps) => checklistSteps[checklistSteps.findIndex(({ id }) => id === step) + 1]?.id;
