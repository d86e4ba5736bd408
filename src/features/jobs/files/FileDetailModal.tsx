import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { ModalCloseButton } from '@/components/buttons/IconButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useLastValue } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Detail } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { formatBytesReadable } from '@/domain/files/files';
import type { FileRecord } from '@/domain/records/file';
import { t } from '@/i18n';
import { getFileSvg } from '../fileIcon';
import { getFullName } from './FileItem';
import { useFileTransfer } from '@/components/media/useFileTransfer';

interface DetailsProps {
  file: FileRecord;
  onRequestClose: () => void;
  deleteFile?: (file: FileRecord) => void;
  deleteFilesLoading?: boolean;
}

type FileDetailModalProps = Omit<DetailsProps, 'file'> & { visible: boolean; file?: FileRecord };

export function FileDetailModal({ visible, file, ...props }: FileDetailModalProps) {
  // Stays in sight while the dialog fades out.
  const last = useLastValue(file);
  return (
    <AppCenterModal visible={visible} onRequestClose={props.onRequestClose} tapToDismiss containerStyle={styles.box}>
      {last && <Details {...props} file={last} />}
    </AppCenterModal>
  );
}

function Details({ file, onRequestClose, deleteFile, deleteFilesLoading }: DetailsProps) {
  const { ext, mimeType, size, created, url } = file;
  const { download } = useFileTransfer();
  const [downloading, setDownloading] = useState(false);
  const startDownload = async () => {
    setDownloading(true);
    await download(file);
    setDownloading(false);
  };
  return (
    <View style={styles.content}>
      <View style={styles.row}>
        <Icon svgId={getFileSvg(ext ?? '')} size={40} />
        <Text id={useDialogTitleId()} role="heading" numberOfLines={2} style={[AppTheme.titleLarge, AppTheme.flex]}>
          {getFullName(file)}
        </Text>
        <ModalCloseButton onPress={onRequestClose} />
      </View>
      {mimeType?.includes('image') && (
        <Image source={{ uri: url }} resizeMode="cover" accessibilityIgnoresInvertColors style={styles.picture} />
      )}
      <View style={styles.row}>
        <ButtonSmall
          label={t('common:download')}
          svgId={SvgIds.download}
          loading={downloading}
          onPress={startDownload}
        />
        <ButtonSmall
          lightStyle
          label={t('common:delete')}
          svgId={SvgIds.trash}
          loading={deleteFilesLoading}
          onPress={deleteFile && (() => deleteFile(file))}
        />
      </View>
      <View style={[AppTheme.borderLightTop, styles.details]}>
        <Detail title={t('common:size')} value={size && formatBytesReadable(size)} />
        <Detail title={t('common:type')} value={mimeType} />
        <Detail title={t('common:created')} value={created && localizedMoment(created).format('LLL')} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { maxWidth: 500 },
  content: { gap: spacing('lg'), padding: spacing('lg') },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing('sm') },
  picture: { width: '100%', aspectRatio: 2, borderRadius: 10, backgroundColor: colors.lightGrey },
  details: { paddingTop: spacing('sm') },
});
