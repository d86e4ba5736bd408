/*
 * Draws members as a strip of overlapping avatars, followed by a count of those left out and, if
 * wanted, their names. The first render has no width yet, so the row is laid out invisibly; once
 * measured, fittingAvatars decides how many to draw. Screen readers get the names of all members
 * found, also of those that don't fit.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLayoutSize } from '@/components/hooks/hooks';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize as avatarSizes, colors, spacing } from '@/components/theme';
import { deviceNumber } from '@/domain/utils/format';
import { fittingAvatars, OVERLAP } from './avatarFit';
import { useMembers } from './useMembers';

interface AvatarListProps {
  userIds: readonly string[];
  avatarSize?: number;
  /** Without it, only a single member is named. */
  showAllUserNames?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Overlapping avatars that take the rest of their row, and the number of those that do not fit. */
export const AvatarList = memo(function AvatarList(props: AvatarListProps) {
  const { userIds, avatarSize = avatarSizes('md'), showAllUserNames, style } = props;
  const members = useMembers(userIds);
  const { layout, handleLayout } = useLayoutSize();
  // Stays 0 until the first layout event. The row is then only transparent and still rendered,
  // because it has to be laid out to be measured.
  const width = layout?.width ?? 0;
  // Counts the ids given, as the number at the end does: with 10 ids and room for 4 avatars it
  // reads +6.
  const count = fittingAvatars(userIds.length, avatarSize, width);
  // Without any name the row gets neither the image role nor a label, so no empty image is
  // announced.
  const names = members.map(({ name }) => name).join(', ');
  return (
    <View
      {...(names && { role: 'img', accessibilityLabel: names })}
      onLayout={handleLayout}
      style={[
        AppTheme.row,
        styles.list,
        { minHeight: avatarSize, maxHeight: avatarSize },
        !width && styles.unmeasured,
        style,
      ]}
    >
      <View style={[AppTheme.row, styles.strip]}>
        {members.slice(0, count).map((member) => (
          <Avatar key={member.id} user={member} size={avatarSize} style={styles.avatar} />
        ))}
      </View>
      {userIds.length > count && (
        <Text style={[AppTheme.subtitle, styles.rest]}>{`+${deviceNumber.format(userIds.length - count)}`}</Text>
      )}
      {(userIds.length === 1 || showAllUserNames) && (
        <Text numberOfLines={1} style={[AppTheme.text, styles.names]}>
          {names}
        </Text>
      )}
    </View>
  );
});

/**
 * The negative margin lets each avatar slide under or over its neighbour by OVERLAP. The strip's
 * end padding gives that width back after the last one, so the text behind it isn't covered.
 */
const styles = StyleSheet.create({
  list: { flex: 1, minWidth: 0, gap: spacing('sm') },
  unmeasured: { opacity: 0 },
  strip: { paddingEnd: OVERLAP },
  avatar: { marginEnd: -OVERLAP, boxShadow: `0 0 0 1px ${colors.white}` },
  rest: { flexShrink: 0 },
  names: { flexShrink: 1 },
});
