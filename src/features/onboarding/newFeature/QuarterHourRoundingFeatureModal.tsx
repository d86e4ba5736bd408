import { type Ref, useState } from 'react';
import { QuarterHourIllustration } from '@/components/icons/illustrations/onboarding';
import { useAlert } from '@/components/dialogs/alert';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { alertCommonError } from '@/domain/platform/alerts';
import { updateCompany } from '@/features/account';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { SimpleFeature } from './SimpleFeature';

const FIXED = { enablePanDownToClose: false };

/** Tells an admin of quarter-hour rounding, and switches it on in one press. */
export function QuarterHourRoundingFeatureModal({ ref }: { ref: Ref<ModalHandle> }) {
  const { visible, close } = useModalRef(ref);
  return (
    <FullBottomSheetModal visible={visible} label="New Feature" onRequestClose={close} modalProps={FIXED}>
      <QuarterHourRoundingFeature onFinished={close} />
    </FullBottomSheetModal>
  );
}

function QuarterHourRoundingFeature({ onFinished }: { onFinished: () => void }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { width } = useDimensions();
  const [loading, setLoading] = useState(false);
  const enable = async () => {
    setLoading(true);
    await dispatch(updateCompany({ quarterHourRounding: true })).then(onFinished, () => alertCommonError(alert, t));
    setLoading(false);
  };
  return (
    <SimpleFeature
      title={t('company:quarter_hour_round_title')}
      message={t('company:quarter_hour_round_message')}
      Drawing={QuarterHourIllustration}
      imageWidth={width - 2 * spacing('xxl')}
      maxImageSize={350}
      button={{ title: 'Enable quarter hour rounding', loading, onPress: enable }}
      secondButton={{ title: 'Close', onPress: onFinished }}
    />
  );
}
