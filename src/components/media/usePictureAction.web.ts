import { t } from '@/i18n';
import { downloadFile } from '@/services/files/files';
import { useAlert } from '../dialogs/alert';
import { SvgIds } from '../icons/Icon';
import { type ImageViewModel, pictureFile } from './picture';

/** What can be done with a picture besides looking at it: the browser downloads it. */
export function usePictureAction(picture: ImageViewModel | undefined) {
  const alert = useAlert();
  const run = async () => {
    if (!picture) return;
    try {
      await downloadFile(pictureFile(picture));
    } catch {
      alert(t('errors:download_title'), t('errors:download_message'));
    }
  };
  return { icon: SvgIds.download, run };
}
