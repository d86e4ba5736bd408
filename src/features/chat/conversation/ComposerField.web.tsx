import { useLayoutEffect, useRef } from 'react';
import { type TextInput as NativeTextInput, type TextInputKeyPressEvent, useWindowDimensions } from 'react-native';
import { TextInput } from '@/components/inputs/TextInput';
import { surface } from '@/components/theme/surface';
import type { ComposerFieldProps } from './ComposerField';

/** Grows with its text, which a browser's field does not by itself. With a real keyboard, Enter sends. */
export function ComposerField({ onSend, style, ...props }: ComposerFieldProps) {
  const field = useRef<NativeTextInput>(null);
  const { width } = useWindowDimensions();
  useLayoutEffect(() => {
    const area: unknown = field.current;
    if (!(area instanceof HTMLElement)) return;
    area.style.height = '';
    if (props.value) area.style.height = `${area.scrollHeight}px`;
  }, [props.value, width]);

  const onKeyPress = (event: TextInputKeyPressEvent) => {
    if (!isSendKey(event.nativeEvent) || matchMedia('(pointer: coarse)').matches) return;
    event.preventDefault();
    onSend();
  };
  return (
    <TextInput
      {...surface({ focus: 'none' })}
      {...props}
      ref={field}
      multiline
      numberOfLines={1}
      onKeyPress={onKeyPress}
      style={[style, limit]}
    />
  );
}

const limit = { maxHeight: 350 };

/** Not the Enter that ends a composed word, which has the code 229. */
const isSendKey = (event: unknown) =>
  event instanceof KeyboardEvent &&
  event.key === 'Enter' &&
  !event.shiftKey &&
  !event.isComposing &&
  event.keyCode !== 229;
