import { memo } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { t } from '@/i18n';
import type { ShownFolder } from './useFolders';

interface FolderItemProps {
  folder: ShownFolder;
  selected: boolean;
  showPrivacy: boolean;
  onSelect: (id: string) => void;
  onOpen: (folder: ShownFolder) => void;
}

const isWeb = Platform.OS === 'web';

/** On phones a tap opens it and a long press selects it. In the browser a first press selects it, the next opens it. */
export const FolderItem = memo(function FolderItem(props: FolderItemProps) {
  const { folder, selected, showPrivacy, onSelect, onOpen } = props;
  const number = folder.numberOfFiles;
  const count = t(number === 1 ? 'common:number_file' : 'common:number_files', { number });
  const select = () => onSelect(folder.id);
  return (
    <RowSurface
      {...(selected && { hoverStyle: null })}
      aria-pressed={selected}
      delayLongPress={150}
      onLongPress={isWeb ? undefined : select}
      onPress={isWeb && !selected ? select : () => onOpen(folder)}
      style={[AppTheme.listItem, AppTheme.borderLightBottom, styles.row, selected && styles.selectedRow]}
    >
      <Icon svgId={SvgIds.folder} size={isWeb ? 50 : 60} tint={colors.highlight} />
      <View style={AppTheme.flex}>
        <Text numberOfLines={2} selectable={false} style={[AppTheme.subtitleMedium, selected && styles.selectedName]}>
          {folder.title}
        </Text>
        <Text selectable={false} style={AppTheme.textMeta}>
          {showPrivacy ? `${count} - ${t(`privacy:${folder.privacy}`)}` : count}
        </Text>
      </View>
    </RowSurface>
  );
});

const styles = StyleSheet.create({
  row: { minHeight: 72, gap: spacing('md'), paddingVertical: spacing('sm') },
  selectedRow: { backgroundColor: colors.highlightFaded },
  selectedName: { color: colors.highlight },
});
