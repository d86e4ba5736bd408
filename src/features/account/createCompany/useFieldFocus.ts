import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useRef } from 'react';
import { Platform, type TextInput } from 'react-native';
import type { StackRoutes } from '@/services/navigation/routes';

/** Android ignores a focus that comes with the change of page. */
const DELAY = Platform.select({ android: 100 });

/** References for the fields of the first steps: the current one's has the focus, and the keyboard goes with the last. */
export function useFieldFocus(step: number) {
  const navigation = useNavigation<NativeStackNavigationProp<StackRoutes>>();
  const name = useRef<TextInput>(null);
  const displayName = useRef<TextInput>(null);
  const isOpen = useRef(Platform.OS === 'web');
  const focus = useRef(() => {});

  useEffect(() => {
    focus.current = () => [name, displayName][step]?.current?.focus();
    if (!isOpen.current) return;
    if (step > 1) return displayName.current?.blur();
    if (DELAY === undefined) return focus.current();
    const timer = setTimeout(focus.current, DELAY);
    return () => clearTimeout(timer);
  }, [step]);

  // A keyboard that rises while the screen slides in makes it stutter.
  useEffect(
    () =>
      navigation.addListener('transitionEnd', ({ data }) => {
        if (data.closing || isOpen.current) return;
        isOpen.current = true;
        focus.current();
      }),
    [navigation],
  );
  return { name, displayName };
}
