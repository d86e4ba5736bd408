import { Pressable, View } from 'react-native';
import { type AppPressableProps, underlay } from './appPressableProps';
import { surface } from '../theme/surface';
import { colors } from '../theme';

interface PressState {
  pressed: boolean;
  hovered?: boolean;
}

/**
 * A row that is pressed as a whole. The browser has no long press: a press stands in for it. Rows often hold buttons,
 * so the row itself is a group that takes the keyboard's focus, not a button.
 */
export function AppPressable(props: AppPressableProps) {
  const { onPress, onLongPress, longPressDelay: _delay, children, ...others } = props;
  const { underlayColor = colors.highlightFaded, underlayOpacity = 1, style, ...rest } = others;
  return (
    <Pressable
      {...surface({ focus: 'inside' })}
      role="group"
      {...rest}
      onPress={onPress ?? onLongPress}
      style={({ hovered }: PressState) => [style, hovered && { backgroundColor: colors.bg }]}
    >
      {({ pressed }) => (
        <>
          {pressed && (
            <View
              pointerEvents="none"
              style={[underlay, { backgroundColor: underlayColor, opacity: underlayOpacity }]}
            />
          )}
          {children}
        </>
      )}
    </Pressable>
  );
}
