/*
 * Draws a member as a row with an avatar, a name and room for a tick. Without onPress it is a
 * plain view; with it the row can be pressed, and while selecting it is announced as a checkbox.
 * Whether it is ticked comes from the caller, and the row itself only remembers that it has been
 * pressed.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar, type AvatarUser } from '@/components/people/Avatar';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, fontWeightStyle, iconSize, spacing } from '@/components/theme';
import { Tick } from './Tick';

interface EmployeeSelectItemProps {
  user: AvatarUser;
  onPress?: () => void;
  /** The row is a checkbox. */
  isSelecting?: boolean;
  isSelected?: boolean;
  /** Dimmed: the member is on the way into the list or out of it. */
  isRemoved?: boolean;
}

/** One member in a list that can turn into a choice. Its list gives the side padding. */
export function EmployeeSelectItem({ user, onPress, isSelecting, isSelected, isRemoved }: EmployeeSelectItemProps) {
  // Lets the tick animate only in a row the user has pressed, so those already ticked when the
  // list opens appear without movement.
  const [wasPressed, setPressed] = useState(false);
  // A selected member shows no tick outside selecting mode. The wrapping in Boolean gives
  // aria-checked a real false instead of undefined.
  const ticked = Boolean(isSelecting && isSelected);
  const content = (
    <>
      <View style={[AppTheme.row, styles.person, isRemoved && styles.removed]}>
        <Avatar user={user} size={iconSize('lg')} />
        <Text numberOfLines={1} style={styles.name}>
          {user.name}
        </Text>
      </View>
      {ticked ? <Tick animated={wasPressed} /> : <View style={styles.noTick} />}
    </>
  );
  if (!onPress) return <View style={[AppTheme.row, styles.row]}>{content}</View>;
  return (
    <RowSurface
      {...(isSelecting && { role: 'checkbox', 'aria-checked': ticked })}
      accessibilityLabel={user.name}
      onPress={() => {
        // Set before the caller is told, so the tick that follows from this press is animated.
        setPressed(true);
        onPress();
      }}
      style={[AppTheme.row, styles.row, ticked && styles.ticked]}
    >
      {content}
    </RowSurface>
  );
}

/**
 * The negative side margin cancels the padding, so avatars line up with the edge of the list while
 * the background of a ticked row reaches a little beyond it. The empty box keeps room at the end
 * of a row without a tick.
 */
const styles = StyleSheet.create({
  row: {
    gap: spacing('sm'),
    marginHorizontal: -spacing('sm'),
    marginVertical: spacing('xxs'),
    padding: spacing('sm'),
    borderRadius: BORDER_RADIUS,
  },
  ticked: { backgroundColor: colors.bg },
  person: { flex: 1, gap: spacing('md') },
  removed: { opacity: 0.3 },
  name: { ...AppTheme.textMedium, ...fontWeightStyle('medium'), flexShrink: 1 },
  noTick: { width: iconSize('lg'), height: iconSize('lg') },
});
