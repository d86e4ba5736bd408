import { use } from 'react';
import { t } from '@/i18n';
import { shareFile } from '@/services/files/files';
import { notify } from '@/services/reporting/notify';
import { useAlert } from '../dialogs/alert';
import { FilesContext } from '../hosts/filesHost';
import { SvgIds } from '../icons/Icon';
import { type ImageViewModel, pictureFile } from './picture';

/** What can be done with a picture besides looking at it: phones share it. */
export function usePictureAction(picture: ImageViewModel | undefined) {
  const alert = useAlert();
  const { showFileLoadingToast, hideFileLoadingToast } = use(FilesContext);
  const run = async () => {
    if (!picture) return;
    const file = pictureFile(picture);
    try {
      await shareFile(file, () => showFileLoadingToast(file), hideFileLoadingToast);
    } catch (error) {
      notify(error);
      hideFileLoadingToast();
      alert(t('errors:common_title'), t('errors:common_message'));
    }
  };
  return { icon: SvgIds.share, run };
}
