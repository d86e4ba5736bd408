import type { UploadTask } from 'firebase/storage';
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { CompanyLogo, MAX_COMPANY_LOGO_SIZE } from '@/components/company/CompanyLogo';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { t } from '@/i18n';
import { uploadFileWithProgress } from '@/services/files/fileStorage';
import { openLibrary } from '@/services/files/mediaPicker';
import type { PickedMedia } from '@/services/files/mediaTypes';
import { withTimeLimit } from '@/services/server/withTimeLimit';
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
  const [picked, setPicked] = useState<PickedMedia>();
  const [tasks, setTasks] = useState<UploadTask[]>();
  /** The upload that still counts. */
  const current = useRef<object>(undefined);

  const pickLogo = async () => {
    const pictures = await openLibrary({ kind: 'image', limit: 1, maxSize: PICTURE_SIZE }).catch(() => undefined);
    if (pictures?.[0]?.uri) setPicked(pictures[0]);
  };
  useImperativeHandle(ref, () => ({ pickLogo: () => void pickLogo() }));

  const stopUpload = () => {
    current.current = undefined;
    tasks?.[0]?.cancel();
    setTasks(undefined);
  };
  const cancel = () => {
    stopUpload();
    setPicked(undefined);
  };
  const upload = async ({ uri }: PickedMedia) => {
    if (current.current) return;
    const mine = {};
    current.current = mine;
    let running: UploadTask | undefined;
    setTasks([]);
    try {
      const { downloadUrl } = await withTimeLimit(
        uploadFileWithProgress({ folder: 'CompanyLogos', path: uri, metadata: { companyPin } }, (task) => {
          running = task;
          if (current.current === mine) setTasks([task]);
          else task.cancel();
        }),
      );
      if (current.current !== mine) return;
      onLogoUploaded?.(downloadUrl);
      setLogo(downloadUrl);
      setPicked(undefined);
    } catch {
      running?.cancel();
      if (current.current !== mine) return;
      alert(t('errors:file_upload_title'), t('errors:file_upload_message'));
    }
    current.current = undefined;
    setTasks(undefined);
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
      <ConfirmLogoChangeModal picked={picked} tasks={tasks} size={size} onCancel={cancel} onConfirm={upload} />
    </>
  );
}
