import { StyleSheet, View } from 'react-native';
import { Checkbox } from '@/components/inputs/Checkbox';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';

interface PickerRowProps {
  name: string;
  description?: string;
  /** Without it there is no check box. */
  checked?: boolean;
  onPress: () => void;
}

export const PickerRow = ({ name, description, checked, onPress }: PickerRowProps) => (
  <RowSurface
    {...(checked !== undefined && { role: 'checkbox', 'aria-checked': checked })}
    onPress={onPress}
    style={[AppTheme.listItem, AppTheme.borderLightBottom, styles.row]}
  >
    <View style={AppTheme.flex}>
      <Text numberOfLines={1} style={AppTheme.subtitleMedium}>
        {name}
      </Text>
      {!!description && (
        <Text numberOfLines={1} style={AppTheme.textMeta}>
          {description}
        </Text>
      )}
    </View>
    {checked !== undefined && <Checkbox active={checked} />}
  </RowSurface>
);

const styles = StyleSheet.create({ row: { gap: spacing('md'), paddingVertical: spacing('sm') } });
