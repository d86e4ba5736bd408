/*
 * Draws one member, looked up in the store by id, as a row with a dividing line below and optional
 * content under the name. It takes no presses. An id without a user, or a user without a name,
 * still gets a row, labelled User.
 */
import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';
import { ROW_AVATAR_SIZE } from './EmployeeIdsList';

interface EmployeeSimpleItemProps {
  employeeId: string;
  /** No line under it. */
  isLast?: boolean;
  avatarSize?: number;
  /** What stands under the name. */
  renderExtra?: () => ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** One member in a list that is only read. */
export const EmployeeSimpleItem = memo(function EmployeeSimpleItem(props: EmployeeSimpleItemProps) {
  const { employeeId, isLast, avatarSize = ROW_AVATAR_SIZE, renderExtra, style } = props;
  // Selects this one user, so a row renders again for its own member and not for every change in
  // the store.
  const user = useAppSelector((state) => getUser(state, { userId: employeeId }));
  return (
    <View style={[styles.item, !isLast && AppTheme.borderLightBottom, style]}>
      <View style={[AppTheme.row, styles.row]}>
        <Avatar user={user} size={avatarSize} />
        <Text numberOfLines={1} style={[AppTheme.subtitleMedium, styles.name]}>
          {user?.name ?? 'User'}
        </Text>
      </View>
      {renderExtra?.()}
    </View>
  );
});

/**
 * The line spans the full width, as the side padding lies inside the bordered view. The style prop
 * comes last and can override both.
 */
const styles = StyleSheet.create({
  item: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('md') },
  row: { gap: spacing('md') },
  name: { flexShrink: 1 },
});
