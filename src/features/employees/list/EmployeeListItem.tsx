import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton } from '@/components/buttons/IconButton';
import { useAlert } from '@/components/dialogs/alert';
import { SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { AppPressable } from '@/components/surfaces/AppPressable';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarColors, avatarSize, colors, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { rgbaColorFromEmployee } from '@/domain/company/colors';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';

export interface EmployeeActions {
  onPress: (employee: Employee) => void;
  onEdit?: (employee: Employee) => void;
  /** The rows are laid-off members, to be hired again or deleted. */
  activating?: boolean;
  onActivate?: (employee: Employee) => void;
  onDelete?: (employee: Employee) => void;
}

interface EmployeeListItemProps extends EmployeeActions {
  employee: Employee;
  deleting?: boolean;
  /** It shares its line with others. */
  columns?: number;
}

export const EmployeeListItem = memo(function EmployeeListItem(props: EmployeeListItemProps) {
  const { employee, onPress, onEdit, activating, onActivate, onDelete, deleting, columns = 1 } = props;
  const alert = useAlert();
  const cancel = { text: t('common:cancel'), style: 'cancel' } as const;
  const askToHire = () => {
    if (employee.accountDeleted) return alert(t('employee:activate_title'), t('employee:account_deleted'));
    alert(t('employee:activate_title'), t('employee:activate_message'), [
      cancel,
      { text: t('employee:hire'), onPress: () => onActivate?.(employee) },
    ]);
  };

  return (
    <AppPressable
      accessibilityLabel={employee.name}
      onPress={() => onPress(employee)}
      underlayColor={rgbaColorFromEmployee(employee, avatarColors)}
      style={[styles.item, { width: `${100 / columns}%` }]}
    >
      <View style={[AppTheme.row, AppTheme.borderLightBottom, styles.row]}>
        <Avatar user={employee} size={avatarSize('md')} />
        <Text numberOfLines={2} style={[AppTheme.subtitleMedium, AppTheme.flex]}>
          {employee.name}
        </Text>
        {!activating && onEdit && <ButtonSmall lightStyle label={t('common:edit')} onPress={() => onEdit(employee)} />}
        {activating && onDelete && (
          <IconButton
            lightStyle
            slop="small"
            icon={SvgIds.trash}
            iconTint={colors.red}
            size={iconSize('sm')}
            loading={deleting}
            onPress={() => onDelete(employee)}
            style={styles.borderless}
          />
        )}
        {activating && onActivate && <ButtonSmall lightStyle label={t('employee:hire')} onPress={askToHire} />}
      </View>
    </AppPressable>
  );
});

const styles = StyleSheet.create({
  item: { paddingHorizontal: HORIZONTAL_PADDING, backgroundColor: colors.white },
  row: { flexGrow: 1, minHeight: 72, gap: spacing('md') },
  borderless: { borderWidth: 0 },
});
