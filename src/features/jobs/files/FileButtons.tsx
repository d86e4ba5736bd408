import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton, type IconButtonProps } from '@/components/buttons/IconButton';
import { useOnChange } from '@/components/hooks/hooks';
import { useSheet } from '@/components/hooks/useSheet';
import { SvgIds } from '@/components/icons/Icon';
import { iconSize, spacing } from '@/components/theme';
import type { PrivacyLevels } from '@/domain/constants';
import type { FileRecord } from '@/domain/records/file';
import { t } from '@/i18n';
import { EditFileModal, type RenamePendingFile } from './EditFileModal';
import { PrivacyButton } from './privacy';
import { useFileTransfer } from '@/components/media/useFileTransfer';

interface FileButtonsProps {
  files: readonly FileRecord[];
  /** Ids. */
  selectedFiles: readonly string[];
  setSelectedFiles: (ids: string[]) => void;
  selectOnly: boolean;
  setSelectOnly: (selectOnly: boolean) => void;
  addFiles: () => void;
  addFilesLoading?: boolean;
  /** Of the selection. */
  deleteFiles: () => void;
  deleteFilesLoading?: boolean;
  renamePendingFile?: RenamePendingFile;
  privacy?: PrivacyLevels;
  /** Without it there is no privacy button. */
  onChangePrivacy?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The toolbar of a list of files. */
export function FileButtons(props: FileButtonsProps) {
  const { files, selectedFiles, setSelectedFiles, selectOnly, setSelectOnly, onChangePrivacy } = props;
  const { download, share } = useFileTransfer();
  const renaming = useSheet<FileRecord>();
  const count = selectedFiles.length;
  const inSelection = selectOnly || count > 0;
  const only = count === 1 ? files.find(({ id }) => id === selectedFiles[0]) : undefined;

  const endSelection = () => {
    setSelectedFiles([]);
    setSelectOnly(false);
  };
  useOnChange(count, () => count === 0 && selectOnly && setSelectOnly(false));
  // Without files there is no button to end it with.
  useOnChange(files.length, (length) => length === 0 && inSelection && endSelection());
  useOnChange(only?.id, renaming.modal.onRequestClose);

  return (
    <View style={[styles.bar, props.style]}>
      {!inSelection && (
        <ButtonSmall
          lightStyle
          svgId={SvgIds.plus}
          label={t('common:add_files')}
          loading={props.addFilesLoading}
          onPress={() => props.addFiles()}
        />
      )}
      {files.length > 0 && (
        <ButtonSmall
          lightStyle
          svgId={inSelection ? SvgIds.close : undefined}
          label={inSelection ? t('common:number_selected', { number: count }) : t('common:select_files')}
          onPress={inSelection ? endSelection : () => setSelectOnly(true)}
        />
      )}
      {only?.created &&
        (Platform.OS === 'web' ? (
          <Tool icon={SvgIds.download} onPress={() => download(only)} />
        ) : (
          <Tool icon={SvgIds.share} onPress={() => share(only)} />
        ))}
      {only && <Tool icon={SvgIds.edit} onPress={() => renaming.open(only)} />}
      {count > 0 && (
        <Tool
          icon={SvgIds.trash}
          loading={props.deleteFilesLoading}
          onPress={() => !props.deleteFilesLoading && props.deleteFiles()}
        />
      )}
      {onChangePrivacy && <PrivacyButton privacy={props.privacy} onPress={onChangePrivacy} style={styles.end} />}
      {renaming.subject && (
        <EditFileModal {...renaming.modal} file={renaming.subject} renamePendingFile={props.renamePendingFile} />
      )}
    </View>
  );
}

/** A round button of a toolbar. */
export const Tool = (props: IconButtonProps) => (
  <IconButton lightStyle slop="small" size={iconSize('sm')} style={styles.tool} {...props} />
);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing('sm') },
  tool: { borderWidth: 0 },
  end: { marginStart: 'auto' },
});
