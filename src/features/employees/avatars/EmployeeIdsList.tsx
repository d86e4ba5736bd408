/*
 * Looks up the members for a list of ids and stacks them, each row holding an avatar and a name
 * cut to one line. Without ids it renders an empty column.
 */
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { useMembers } from './useMembers';

interface EmployeeIdsListProps {
  ids?: readonly string[];
  /** Of the avatars. */
  size?: number;
}

/**
 * Shared with the select button, which sizes its icon line and its content by it, and with the
 * read-only item, as its default avatar size.
 */
export const ROW_AVATAR_SIZE = 30;

/** A column of members with their names. */
export function EmployeeIdsList({ ids = [], size = ROW_AVATAR_SIZE }: EmployeeIdsListProps) {
  const members = useMembers(ids);
  return (
    <View style={styles.spaced}>
      {members.map((member) => (
        <View key={member.id} style={[AppTheme.row, styles.spaced]}>
          <Avatar user={member} size={size} />
          <Text numberOfLines={1} style={[AppTheme.textMedium, styles.name]}>
            {member.name}
          </Text>
        </View>
      ))}
    </View>
  );
}

/**
 * Both the row and the name must be able to shrink, or a long name would run out of its container
 * instead of being cut.
 */
const styles = StyleSheet.create({ spaced: { gap: 10, flexShrink: 1 }, name: { flexShrink: 1 } });
