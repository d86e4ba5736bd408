import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { SearchBar } from '@/components/inputs/SearchBar';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { AppTheme, colors, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';

interface PickerHeaderProps {
  title?: string;
  buttons: ReactNode[];
  search: string;
  onSearch: (text: string) => void;
  onRequestClose: () => void;
}

/** What stays in sight while the members scroll. */
export function PickerHeader({ title, buttons, search, onSearch, onRequestClose }: PickerHeaderProps) {
  const { webLayout } = useDimensions();
  const fitTitleBar = webLayout || buttons.length <= (title ? 1 : 2);
  return (
    <View style={AppTheme.borderLightBottom}>
      <ModalTitleHeader
        isSnapping
        title={title}
        renderTitle={title ? undefined : renderIcon}
        HeaderRight={fitTitleBar && <View style={[AppTheme.row, styles.buttons]}>{buttons}</View>}
        onRequestClose={onRequestClose}
        style={styles.titleBar}
      />
      <View style={styles.filters}>
        {!fitTitleBar && <View style={[AppTheme.row, styles.buttons]}>{buttons}</View>}
        <SearchBar value={search} onChangeText={onSearch} TextInputComponent={SheetTextInput} t={t} />
      </View>
    </View>
  );
}

const renderIcon = () => (
  <View role="img" accessibilityLabel={t('Screen_Title:employees')} style={styles.icon}>
    <Icon svgId={SvgIds.employee} size={iconSize('lg')} tint={colors.empty} />
  </View>
);

const styles = StyleSheet.create({
  titleBar: { borderBottomWidth: 0 },
  icon: { alignSelf: 'flex-start' },
  buttons: { flexShrink: 1, gap: spacing('sm') },
  filters: { gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING, paddingBottom: spacing('md') },
});
