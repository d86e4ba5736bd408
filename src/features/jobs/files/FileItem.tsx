import { memo } from 'react';
import { Image, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { Icon } from '@/components/icons/Icon';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text, type TextProps } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { FileRecord } from '@/domain/records/file';
import { t } from '@/i18n';
import { getFileSvg } from '../fileIcon';

export type FilesLayout = 'vertical' | 'horizontal';

interface FileItemProps {
  file: FileRecord;
  onPress?: (file: FileRecord) => void;
  onLongPress?: (file: FileRecord) => void;
  selected?: boolean;
  /** A row when vertical, else a tile. */
  layout?: FilesLayout;
  /** Of the icon or thumbnail. */
  size?: number;
  textStyle?: StyleProp<TextStyle>;
  textProps?: TextProps;
  style?: StyleProp<ViewStyle>;
}

export const FileItem = memo(function FileItem(props: FileItemProps) {
  const { file, onPress, onLongPress, selected = false, textStyle, textProps } = props;
  const isRow = props.layout === 'vertical';
  const style = isRow
    ? [AppTheme.row, AppTheme.borderLightBottom, styles.row, selected && styles.selectedRow, props.style]
    : [styles.tile, selected && styles.selectedTile, props.style];
  const content = (
    <>
      <View role="img" accessibilityLabel={file.ext || t('common:files')}>
        <Picture file={file} size={props.size ?? (isRow ? 40 : 55)} />
      </View>
      <Text
        numberOfLines={isRow ? 2 : 1}
        selectable={false}
        {...textProps}
        style={[isRow ? styles.rowName : styles.tileName, selected && styles.selectedName, textStyle]}
      >
        {file.name}
      </Text>
      {isRow && selected && <AnimatedCheck />}
    </>
  );
  if (!onPress && !onLongPress) return <View style={style}>{content}</View>;
  return (
    <RowSurface
      {...(selected && { role: 'checkbox', 'aria-checked': true, hoverStyle: null })}
      delayLongPress={isRow ? 150 : undefined}
      onPress={() => onPress?.(file)}
      onLongPress={onLongPress && (() => onLongPress(file))}
      style={style}
    >
      {content}
    </RowSurface>
  );
});

export const getFullName = ({ name, ext }: FileRecord): string => (ext ? `${name}.${ext}` : name);

const IMAGE_TYPES = new Set(['png', 'jpg', 'jpeg']);

const Picture = ({ file, size }: { file: FileRecord; size: number }) =>
  IMAGE_TYPES.has(file.ext) ? (
    <Image
      source={{ uri: file.url }}
      accessibilityIgnoresInvertColors
      style={[styles.thumbnail, { width: size, height: size }]}
    />
  ) : (
    <Icon svgId={getFileSvg(file.ext ?? '')} size={size} />
  );

const styles = StyleSheet.create({
  row: {
    gap: spacing('md'),
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: spacing('md'),
    backgroundColor: colors.white,
  },
  selectedRow: { backgroundColor: colors.highlightFaded },
  rowName: { ...AppTheme.textMedium, flex: 1 },
  tile: {
    width: 90,
    alignItems: 'center',
    gap: spacing('xs'),
    padding: spacing('xs'),
    borderRadius: 10,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  selectedTile: { backgroundColor: colors.highlightFaded, borderColor: colors.highlight },
  tileName: { ...AppTheme.textSmall, maxWidth: '100%', textAlign: 'center' },
  selectedName: { color: colors.highlight },
  thumbnail: { borderRadius: 5, backgroundColor: colors.lightGrey },
});
