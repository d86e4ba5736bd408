import { use } from 'react';
import { t } from '@/i18n';
import { shareFile } from '@/services/files';
import { notify } from '@/services/notify';
import { useAlert } from './alert';
import { FilesContext } from './filesHost';
import { SvgIds } from './Icon';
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
