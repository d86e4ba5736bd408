import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { useWrite } from '@/components/dialogs/useWrite';
import { Spinner } from '@/components/feedback/Spinner';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { addRole } from '../operations/roles';

// The id stays through a failure: a second try after a lost answer makes no second role.
const newRole = () => ({ id: generateUid(), title: '' });

/** The field in which a new role is typed. */
export function AddRoleHeader() {
  const dispatch = useAppDispatch();
  const [role, setRole] = useState(newRole);
  const { busy, write } = useWrite();

  const send = async () => {
    if (!role.title || !(await write(() => dispatch(addRole(role))))) return;
    // Whoever typed on meanwhile keeps the text.
    setRole(({ title }) => ({ ...newRole(), title: title === role.title ? '' : title }));
    Keyboard.dismiss();
  };
  return (
    <View style={[AppTheme.row, styles.row]}>
      <SheetTextInput
        value={role.title}
        onChangeText={(title) => setRole({ ...role, title })}
        onSubmitEditing={send}
        placeholder={t('timeSheet:add_role')}
        accessibilityLabel={t('timeSheet:add_role')}
        returnKeyType="done"
        style={[AppTheme.input, styles.input]}
      />
      {busy && <Spinner />}
      {!busy && !!role.title && (
        <QuietSurface slop="small" onPress={send} style={[AppTheme.row, styles.add]}>
          <Text style={AppTheme.altText}>{t('common:add')}</Text>
          <AnimatedCheck />
        </QuietSurface>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    gap: spacing('md'),
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingTop: spacing('md'),
    paddingBottom: spacing('xs'),
  },
  input: { flex: 1, minWidth: 0, textAlign: isRTL ? 'right' : 'left' },
  add: { gap: spacing('xxs') },
});
