import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Avatar, type AvatarUser } from '@/components/people/Avatar';
import { AppHeader } from '@/components/screen/AppHeader';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { Z_INDEX } from '@/domain/constants';
import { t } from '@/i18n';

interface EmployeeHeaderProps {
  user?: AvatarUser | null;
  name?: string | null;
  /** Opens the editor. */
  onPress: () => void;
  headerRight?: ReactNode;
}

const AVATAR_SIZE = 25;

/** The header of a member's planner. A finger may press anywhere; for keys and screen readers the name is the button. */
export const EmployeeHeader = ({ user, name, onPress, headerRight }: EmployeeHeaderProps) => (
  <Pressable accessible={false} tabIndex={-1} onPress={onPress} style={styles.header}>
    <AppHeader
      title={name ?? ''}
      headerRight={headerRight}
      headerTitle={() => (
        <View style={[AppTheme.row, styles.title]}>
          <Avatar user={user} size={AVATAR_SIZE} style={styles.ring} />
          <QuietSurface
            accessibilityLabel={`${t('employee:edit_user')}, ${name ?? ''}`}
            onPress={onPress}
            style={styles.name}
          >
            <Text numberOfLines={1} allowFontScaling={false} style={AppTheme.textHeader}>
              {name}
            </Text>
          </QuietSurface>
        </View>
      )}
    />
  </Pressable>
);

const styles = StyleSheet.create({
  header: { zIndex: Z_INDEX.header },
  title: { flexShrink: 1, gap: spacing('sm') },
  ring: { boxShadow: `0 0 0 1px ${colors.white}` },
  name: { flexShrink: 1 },
});
