import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOverlappingWrites, useWrite } from '@/components/dialogs/useWrite';
import { Spinner } from '@/components/feedback/Spinner';
import { useOnChange } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import type { Role } from '@/domain/records/people';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { addRole, deleteRole } from '../operations/roles';

interface RoleItemProps {
  role: Role;
  /** A press renames the role instead of picking it. */
  editing: boolean;
  onSelect: () => void;
  lastItem: boolean;
}

export function RoleItem({ role, editing, onSelect, lastItem }: RoleItemProps) {
  const dispatch = useAppDispatch();
  const rename = useOverlappingWrites();
  const { busy: deleting, write: remove } = useWrite();
  const [typed, setTyped] = useState<string | null>(null);
  /** Shown until the answer comes; from then on the stored title tells the truth. */
  const [sent, setSent] = useState<string | null>(null);
  const label = sent ?? role.title;

  const finishRenaming = async () => {
    setTyped(null);
    if (!typed || typed === label) return;
    setSent(typed);
    await rename(() => dispatch(addRole({ ...role, title: typed }, { ...role })));
    setSent((latest) => (latest === typed ? null : latest));
  };
  useOnChange(editing, finishRenaming);

  return (
    <View style={[AppTheme.row, !lastItem && AppTheme.borderLightBottom]}>
      {typed === null ? (
        <RowSurface onPress={editing ? () => setTyped(label) : onSelect} style={[AppTheme.listItem, AppTheme.flex]}>
          <Text numberOfLines={2} style={[AppTheme.textMedium, styles.label]}>
            {label}
          </Text>
        </RowSurface>
      ) : (
        <View style={[AppTheme.listItem, AppTheme.flex]}>
          <SheetTextInput
            autoFocus
            value={typed}
            onChangeText={setTyped}
            onBlur={finishRenaming}
            accessibilityLabel={t('employee:role_placeholder')}
            returnKeyType="done"
            style={[AppTheme.input, styles.input]}
          />
        </View>
      )}
      {editing && (
        <QuietSurface
          slop="large"
          busy={deleting}
          accessibilityLabel={`${t('common:delete')}, ${label}`}
          onPress={() => {
            setTyped(null);
            void remove(() => dispatch(deleteRole(role.id)));
          }}
          style={styles.trash}
        >
          {deleting ? (
            <Spinner size={iconSize('sm')} color={colors.red} />
          ) : (
            <Icon svgId={SvgIds.trash} size={iconSize('sm')} tint={colors.red} />
          )}
        </QuietSurface>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  label: { flexShrink: 1 },
  input: { flex: 1, minWidth: 0, textAlign: isRTL ? 'right' : 'left' },
  trash: { marginStart: spacing('sm'), marginEnd: HORIZONTAL_PADDING },
});
