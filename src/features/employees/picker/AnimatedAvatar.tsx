import { memo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { MotionView } from '@/components/motion/MotionView';
import { Avatar } from '@/components/people/Avatar';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, spacing } from '@/components/theme';
import type { Employee } from '@/domain/records/people';
import { Tick } from '../avatars/Tick';

interface AnimatedAvatarProps {
  employee: Employee;
  active: boolean;
  onPress: (id: string) => void;
  lastItem: boolean;
  animated: boolean;
}

/** One member in the picker. */
export const AnimatedAvatar = memo(function AnimatedAvatar(props: AnimatedAvatarProps) {
  const { employee, active, onPress, lastItem, animated } = props;
  const [wasPressed, setPressed] = useState(false);
  return (
    <RowSurface
      role="checkbox"
      aria-checked={active}
      accessibilityLabel={employee.name}
      onPress={() => {
        setPressed(true);
        onPress(employee.id);
      }}
      style={[AppTheme.listItem, styles.row, !lastItem && AppTheme.borderLightBottom]}
    >
      <MotionView style={animated && [active ? styles.ticked : styles.unticked, easing]}>
        <Avatar user={employee} size={avatarSize('sm')} />
      </MotionView>
      <Text numberOfLines={1} style={[AppTheme.subtitleMedium, AppTheme.flex]}>
        {employee.name}
      </Text>
      {active && <Tick animated={wasPressed} />}
    </RowSurface>
  );
});

const easing: object = { transitionProperty: ['opacity', 'transform'], transitionDuration: '200ms' };

const styles = StyleSheet.create({
  row: { gap: spacing('md') },
  ticked: { opacity: 1, transform: [{ scale: 1.1 }] },
  unticked: { opacity: 0.5, transform: [{ scale: 1 }] },
});
