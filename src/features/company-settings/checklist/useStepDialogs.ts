import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useState } from 'react';
import { useWrite } from '@/components/dialogs/useWrite';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { useBackPress } from '@/components/hooks/useBackPress';
import { CompanyOnboardingChecklistSteps as Steps } from '@/domain/constants';
import { saveSettings, type SettingsEdit } from '@/features/account';
import { checklistSteps } from '@/features/onboarding';
import { CompanyOnboardingContext } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch } from '@/store/hooks';

/** One opening of a step's dialog. */
interface StepDialog {
  step: Steps;
}

/** Leads from one step's dialog to the next, and from the last to the invitations. */
export function useStepDialogs() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const { completeStep } = use(CompanyOnboardingContext);
  const [dialog, setDialog] = useState<StepDialog>();
  const latest = useUpdatedRef(dialog);
  const { busy, write } = useWrite();
  // Saving is the way on; who cannot save must not be trapped.
  const [failed, setFailed] = useState<StepDialog>();
  const canLeave = dialog !== undefined && dialog === failed;
  const leave = () => setDialog(undefined);
  // The browser's Back would leave the dialog over another screen.
  const screen = use(NavigationContext);
  useEffect(() => screen?.addListener('blur', () => setDialog(undefined)), [screen]);
  // A sheet that began without a way out never closes by Android's back button.
  useBackPress(canLeave, leave);

  const startStep = (step: Steps | undefined) => {
    setDialog(undefined);
    if (!step || step === Steps.CREATE_COMPANY) return;
    // After the sheet before it has been told to close.
    setTimeout(() => {
      if (step === Steps.INVITE_EMPLOYEES) navigation.navigate('link-employee', { placement: 'onboarding' });
      else setDialog({ step });
    }, 1);
  };

  const save = async (opened: StepDialog, form: SettingsEdit) => {
    const failure = { title: t('company:editing_error_title'), message: t('common:please_try_again') };
    if (!(await write(() => dispatch(saveSettings({ ...form, opening: opened })), { failure })))
      return setFailed(opened);
    completeStep(opened.step);
    if (latest.current === opened) startStep(stepAfter(opened.step));
  };

  const dialogOf = (step: Steps) => {
    const own = dialog?.step === step ? dialog : undefined;
    return {
      visible: own !== undefined,
      loading: busy,
      placement: 'onboarding' as const,
      onSave: (form: SettingsEdit) => void (own && save(own, form)),
      onRequestClose: own && canLeave ? leave : undefined,
    };
  };
  return { startStep, dialogOf };
}

const stepAfter = (step: Steps) => checklistSteps[checklistSteps.findIndex(({ id }) => id === step) + 1]?.id;
