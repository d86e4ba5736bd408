import { type ParamListBase, useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useRef } from 'react';
import { Platform, type TextInput } from 'react-native';

/** The ref of a field that takes the focus once its screen has slid in. In the browser screens stand at once. */
export function useFocusOnceOpened<Field extends Pick<TextInput, 'focus'> = TextInput>() {
  const field = useRef<Field>(null);
  const navigation = useNavigation<NativeStackNavigationProp<ParamListBase>>();
  useEffect(() => {
    if (Platform.OS === 'web') field.current?.focus();
    return navigation.addListener('transitionEnd', ({ data }) => {
      if (!data.closing) field.current?.focus();
    });
  }, [navigation]);
  return field;
}
