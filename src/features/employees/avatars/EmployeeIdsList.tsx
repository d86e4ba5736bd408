import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { useMembers } from './useMembers';

interface EmployeeIdsListProps {
  ids?: readonly string[];
  /** Of the avatars. */
  size?: number;
  scrollEnabled?: boolean;
}

export const ROW_AVATAR_SIZE = 30;

/** A column of members with their names. */
export function EmployeeIdsList({ ids = [], size = ROW_AVATAR_SIZE, scrollEnabled }: EmployeeIdsListProps) {
  const members = useMembers(ids);
  const column = (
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
  return scrollEnabled ? <ScrollView bounces={false}>{column}</ScrollView> : column;
}

const styles = StyleSheet.create({ spaced: { gap: 10, flexShrink: 1 }, name: { flexShrink: 1 } });
