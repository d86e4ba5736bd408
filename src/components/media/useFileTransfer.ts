import { use, useMemo } from 'react';
import { Linking, Platform } from 'react-native';
import { type ShowAlert, useAlert } from '@/components/dialogs/alert';
import { FilesContext } from '@/components/hosts/filesHost';
import type { FileRecord, ServerFileResult } from '@/domain/records/file';
import { t } from '@/i18n';
import { downloadBase64, downloadFile, openFile, shareFile } from '@/services/files/files';
import { notify } from '@/services/reporting/notify';

type Transfer<Result> = (file: FileRecord, onStart: () => void, onSaved: () => void) => Promise<Result>;

/** Brings a file to this device, under the loading toast. None of the four rejects: a failure is shown. */
export function useFileTransfer() {
  const alert = useAlert();
  const { showFileLoadingToast, hideFileLoadingToast } = use(FilesContext);
  return useMemo(() => {
    const run =
      <Result>(transfer: Transfer<Result>) =>
      async (file: FileRecord) => {
        try {
          return await transfer(file, () => showFileLoadingToast(file), hideFileLoadingToast);
        } catch (error) {
          showFailure(error, file.mimeType, alert);
          return undefined;
        } finally {
          hideFileLoadingToast();
        }
      };
    /** A file that the app server has made: shared on phones, downloaded in the browser. Tells whether that worked. */
    async function deliver({ name, data, type }: ServerFileResult): Promise<boolean> {
      try {
        await downloadBase64(name, data, type, showFileLoadingToast, hideFileLoadingToast);
        return true;
      } catch (error) {
        hideFileLoadingToast();
        showFailure(error, type, alert);
        return false;
      }
    }
    return { open: run(openFile), download: run(downloadFile), share: run(shareFile), deliver };
  }, [alert, showFileLoadingToast, hideFileLoadingToast]);
}

function showFailure(error: unknown, mimeType: string | undefined, alert: ShowAlert): void {
  if (error instanceof Error && error.message === 'No app associated with this mime type') {
    const findApp = () =>
      void Linking.openURL(`market://search?q=${encodeURIComponent(mimeType ?? '')}&c=apps`).catch(notify);
    const buttons = [{ text: t('common:close') }, { text: t('common:open_app_store'), onPress: findApp }];
    alert(t('errors:open_file_title'), t('errors:open_file_message'), Platform.OS === 'android' ? buttons : undefined);
    return;
  }
  notify(error);
  alert(t('errors:file_not_downloaded_title'), t('errors:file_not_downloaded_message'));
}
