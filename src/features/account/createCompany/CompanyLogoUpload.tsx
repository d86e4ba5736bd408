import { type Ref, useImperativeHandle, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useModalState } from '@/components/hooks/hooks';
import { CompanyLogo, MAX_COMPANY_LOGO_SIZE } from '@/components/company/CompanyLogo';
import { useAlert } from '@/components/dialogs/alert';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { t } from '@/i18n';
import { openLibrary } from '@/services/files/mediaPicker';
import type { PickedMedia } from '@/services/files/mediaTypes';
import { ConfirmLogoChangeModal } from './ConfirmLogoChangeModal';

export interface LogoPicker {
  pickLogo: () => void;
}

interface CompanyLogoUploadProps {
  companyPin: string;
  /** Shown until another one is uploaded. */
  companyLogo?: string | null;
  companyName?: string;
  size?: number;
  /** Called with the address of a new logo. */
  onLogoUploaded?: (address: string) => void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<LogoPicker>;
}

/** Sharp on the densest screens. */
const PICTURE_SIZE = 3 * MAX_COMPANY_LOGO_SIZE;

/** A company's logo; a press changes it. */
export function CompanyLogoUpload(props: CompanyLogoUploadProps) {
  const { companyPin, companyName, size = MAX_COMPANY_LOGO_SIZE, onLogoUploaded, style, ref } = props;
  const alert = useAlert();
  const [logo, setLogo] = useState(props.companyLogo);
  // The last one stays while its dialog closes.
  const [picked, setPicked] = useState<PickedMedia>();
  const [isConfirming, toggle, setConfirming] = useModalState();

  const pickLogo = async () => {
    const pictures = await openLibrary({ kind: 'image', limit: 1, maxSize: PICTURE_SIZE }).catch(
      () => void alert(t('translation:media_error_title'), t('translation:media_error_message')),
    );
    if (!pictures?.[0]?.uri) return;
    setPicked(pictures[0]);
    setConfirming(true);
  };
  useImperativeHandle(ref, () => ({ pickLogo: () => void pickLogo() }));

  const change = (address: string) => {
    onLogoUploaded?.(address);
    setLogo(address);
  };

  return (
    <>
      <PressSurface
        accessibilityLabel={t('company:logo')}
        onPress={pickLogo}
        style={[{ borderRadius: size * 0.2 }, style]}
      >
        <CompanyLogo companyLogo={logo} companyName={companyName} size={size} />
      </PressSurface>
      {picked && (
        <ConfirmLogoChangeModal
          visible={isConfirming}
          onRequestClose={toggle(false)}
          companyPin={companyPin}
          picked={picked}
          size={size}
          onUploaded={change}
        />
      )}
    </>
  );
}
