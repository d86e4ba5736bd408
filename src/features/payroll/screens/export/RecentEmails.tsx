import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { RadioButton } from '@/components/inputs/Checkbox';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface RecentEmailsProps {
  emails: readonly string[];
  current: string;
  onChoose: (email: string) => void;
  onRemove: (email: string) => void;
}

/** The addresses of earlier reports. A long press removes one. */
export function RecentEmails({ emails, current, onChoose, onRemove }: RecentEmailsProps) {
  const alert = useAlert();
  if (emails.length === 0) return null;
  const askToRemove = (email: string) =>
    alert(t('common:remove_email'), t('common:remove_email_message', { email }), [
      { text: t('common:no'), style: 'cancel' },
      { text: t('common:yes'), onPress: () => onRemove(email) },
    ]);
  return (
    <View role="radiogroup" aria-label={t('common:recent_emails')}>
      <Text style={[AppTheme.inputHeader, styles.title]}>{t('common:recent_emails')}</Text>
      {emails.map((email) => (
        <RowSurface
          key={email}
          role="radio"
          aria-checked={email === current}
          onPress={() => onChoose(email)}
          onLongPress={() => askToRemove(email)}
          style={[AppTheme.listItem, styles.row]}
        >
          <RadioButton active={email === current} />
          <Text numberOfLines={1} selectable={false} style={[AppTheme.textMedium, AppTheme.flex]}>
            {email}
          </Text>
        </RowSurface>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginVertical: spacing('sm') },
  row: { gap: spacing('md'), marginHorizontal: -HORIZONTAL_PADDING },
});
