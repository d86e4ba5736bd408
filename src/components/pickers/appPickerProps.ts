import type { StyleProp, TextStyle, ViewStyle } from 'react-native';

export interface PickerItem<Value> {
  label: string;
  /** Unique within its list. */
  value: Value;
}

export interface AppPickerProps<Value> {
  items: PickerItem<Value>[];
  selectedValue?: Value | null;
  onValueChange?: (value: Value, index: number) => void;
  accessibilityLabel?: string;
  containerStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  itemStyle?: StyleProp<TextStyle>;
}

/** Nothing is chosen yet: the texts are grey. Zero is a choice. */
export const isUnset = (value: unknown): boolean => value === undefined || value === null || value === '';
