import type { Alert } from '@/domain/platform/alerts';
import type { Translate } from '@/domain/platform/translate';
import { extractError } from '@/domain/utils/errors';
import { notify } from '@/services/reporting/notify';

type Answers = 'common:yes' | 'common:no';

/** Resolves when the user agrees and rejects when not. */
export function confirmDeleteFilesAlert(
  several: boolean,
  alert: Alert,
  t: Translate<
    | Answers
    | 'common:delete_files'
    | 'common:delete_file'
    | 'storage:delete_multiple_files_confirm_message'
    | 'storage:delete_files_confirm_message'
  >,
): Promise<void> {
  return several
    ? confirm(alert, t, t('common:delete_files'), t('storage:delete_multiple_files_confirm_message'))
    : confirm(alert, t, t('common:delete_file'), t('storage:delete_files_confirm_message'));
}

/** Resolves when the user agrees and rejects when not. */
export function confirmDeleteFileFolderAlert(
  alert: Alert,
  t: Translate<Answers | 'common:delete_folder' | 'storage:delete_folder_confirm_message'>,
): Promise<void> {
  return confirm(alert, t, t('common:delete_folder'), t('storage:delete_folder_confirm_message'));
}

export const FILE_TOO_LARGE = 'file-too-large';

export function handleFileUploadError(
  error: unknown,
  t: Translate<'errors:file_upload_title' | 'errors:file_upload_message' | 'errors:file_too_large_message'>,
  alert: Alert,
): void {
  const isTooLarge = extractError(error) === FILE_TOO_LARGE;
  if (!isTooLarge) notify(error);
  alert(t('errors:file_upload_title'), t(`errors:${isTooLarge ? 'file_too_large' : 'file_upload'}_message`));
}

function confirm(alert: Alert, t: Translate<Answers>, title: string, message: string): Promise<void> {
  return new Promise((resolve, reject) =>
    alert(title, message, [
      { text: t('common:no'), onPress: () => reject(new Error('declined')), style: 'cancel' },
      { text: t('common:yes'), onPress: resolve, style: 'destructive' },
    ]),
  );
}
