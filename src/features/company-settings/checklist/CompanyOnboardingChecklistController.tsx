import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { useOnChange } from '@/components/hooks/hooks';
import { CompanyOnboardingChecklistSteps as Steps, TutorialVideoIds } from '@/domain/constants';
import { caclulateChecklistProgress, type Checklist } from '@/features/onboarding';
import { TutorialVideosModal } from '@/features/onboarding/views';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { editSettings } from '../form/settingsEdit';
import { PayPeriodSelectModal } from '../payPeriod/PayPeriodSelectModal';
import { PayrollSettingsModal, TimeClockSettingsModal } from '../sheets/settingsModals';
import { CompanyOnboardingChecklistButton } from './CompanyOnboardingChecklistButton';
import { CompanyOnboardingChecklistModal } from './CompanyOnboardingChecklistModal';
import { useStepDialogs } from './useStepDialogs';

export interface ChecklistHandle {
  promptOnboarding: () => void;
}

const FEATURED_VIDEOS = [TutorialVideoIds.FEATURES];

export function CompanyOnboardingChecklistController(props: { checklist: Checklist; ref?: Ref<ChecklistHandle> }) {
  const { checklist, ref } = props;
  const company = useAppSelector(getCompany);
  const sheet = useRef<ModalHandle>(null);
  const videos = useRef<ModalHandle>(null);
  const promptOnboarding = () => sheet.current?.open();
  useImperativeHandle(ref, () => ({ promptOnboarding }));
  const { startStep, dialogOf } = useStepDialogs();
  const { onSave, onRequestClose, ...payPeriod } = dialogOf(Steps.PAY_PERIOD);
  // A try without an answer already shows in the live record.
  const [opened, setOpened] = useState(company);
  useOnChange(payPeriod.visible, () => payPeriod.visible && setOpened(company));
  return (
    <>
      <CompanyOnboardingChecklistButton progress={caclulateChecklistProgress(checklist)} onPress={promptOnboarding} />
      <CompanyOnboardingChecklistModal
        ref={sheet}
        checklist={checklist}
        ownerName={company.displayName}
        onStartStep={startStep}
        onOpenVideos={() => videos.current?.open()}
      />
      <PayPeriodSelectModal
        {...payPeriod}
        onSubmit={(settings) => onSave(editSettings(opened, settings))}
        onClose={onRequestClose}
      />
      <TimeClockSettingsModal {...dialogOf(Steps.TIME_CLOCK_SETTINGS)} company={company} />
      <PayrollSettingsModal {...dialogOf(Steps.OVERTIME_SETTINGS)} company={company} />
      <TutorialVideosModal ref={videos} hideButton placement="drawer" featuredVideoIds={FEATURED_VIDEOS} />
    </>
  );
}
