/*
 * Announces quarter-hour rounding in a bottom sheet and lets an admin accept it on the spot. The
 * outer component turns the ref's handle into `visible` and `close`, and the inner one draws the
 * sheet and saves the setting. A parent opens it through the ref and passes no other props.
 */
import type { Ref } from 'react';
import { QuarterHourIllustration } from '@/components/icons/illustrations/onboarding';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { updateCompany } from '@/features/account';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { SimpleFeature } from './SimpleFeature';

/**
 * Kept outside the component, so that the sheet gets the same object on each render. It turns off
 * closing by a downward swipe.
 */
const FIXED = { enablePanDownToClose: false };

/** Tells an admin of quarter-hour rounding, and switches it on in one press. */
export function QuarterHourRoundingFeatureModal({ ref }: { ref: Ref<ModalHandle> }) {
  const { visible, close } = useModalRef(ref);
  return <QuarterHourRoundingFeature visible={visible} onRequestClose={close} />;
}

const QuarterHourRoundingFeature = withFreshStart((sheet: DialogFrame) => {
  const dispatch = useAppDispatch();
  const { width } = useDimensions();
  // `busy` drives the button's loading state while the setting is being saved.
  const { busy, write } = useFormWrite(sheet);
  // The dispatch is wrapped in a function, so that `write` decides when it starts. Only the one
  // changed field is handed to `updateCompany`.
  const enable = () => write(() => dispatch(updateCompany({ quarterHourRounding: true })));
  // The picture is asked for at the window's width less a margin on both sides; `SimpleFeature`
  // caps it at 350.
  return (
    <FullBottomSheetModal {...sheet} label="New Feature" modalProps={FIXED}>
      <SimpleFeature
        title={t('company:quarter_hour_round_title')}
        message={t('company:quarter_hour_round_message')}
        Drawing={QuarterHourIllustration}
        imageWidth={width - 2 * spacing('xxl')}
        maxImageSize={350}
        button={{ title: 'Enable quarter hour rounding', loading: busy, onPress: enable }}
        secondButton={{ title: 'Close', onPress: sheet.onRequestClose }}
      />
    </FullBottomSheetModal>
  );
});
