import { StyleSheet, View } from 'react-native';
import { Checkbox } from '@/components/inputs/Checkbox';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface AdminSelectionCheckboxProps {
  hasAdminAccess: boolean;
  onAdminAccessPress: () => void;
  hasWageAccess: boolean;
  onWageAccessPress: () => void;
  /** The member has no account yet. */
  disabled?: boolean;
}

/** The card on which the owner makes a member an admin, with or without the right to wages. */
export function AdminSelectionCheckbox(props: AdminSelectionCheckboxProps) {
  const { hasAdminAccess, onAdminAccessPress, hasWageAccess, onWageAccessPress, disabled } = props;
  const seesWages = hasAdminAccess && hasWageAccess;
  const row = { role: 'checkbox', disabled, hoverStyle: null, pressedStyle: styles.dimmed } as const;
  return (
    <View style={[AppTheme.instructionContainer, styles.card]}>
      <ChoiceSurface
        {...row}
        aria-checked={hasAdminAccess}
        onPress={onAdminAccessPress}
        style={[styles.row, AppTheme.borderLightBottom]}
      >
        <Checkbox active={hasAdminAccess} style={disabled && styles.dimmed} />
        <View style={styles.texts}>
          <View style={AppTheme.rowBetween}>
            <Text style={AppTheme.titleMedium}>{t('setting:admin_title')}</Text>
            {disabled && <Text style={AppTheme.inputHeader}>{t('setting:admin_pending_title')}</Text>}
          </View>
          <Text style={AppTheme.textSmallMeta}>{t('employee:admin_message')}</Text>
        </View>
      </ChoiceSurface>
      <ChoiceSurface
        {...row}
        aria-checked={seesWages}
        onPress={hasAdminAccess ? onWageAccessPress : onAdminAccessPress}
        style={styles.row}
      >
        <Checkbox active={seesWages} style={disabled && styles.dimmed} />
        <Text style={styles.texts}>{t('employee:admin_view_edit_wages')}</Text>
      </ChoiceSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginTop: spacing('xl'), paddingVertical: 0 },
  row: { flexDirection: 'row', gap: spacing('md'), paddingVertical: spacing('md') },
  texts: { flex: 1, gap: spacing('xs'), paddingTop: spacing('xxs') },
  dimmed: { opacity: 0.6 },
});
