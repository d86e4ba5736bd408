import { type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface DelayedViewProps {
  /** Milliseconds. */
  delay: number;
  DelayComponent?: ComponentType;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Renders its children late, so that something more urgent comes first. Once there, they stay. */
export function DelayedView({ delay, DelayComponent, style, children }: DelayedViewProps) {
  const [isDue, setDue] = useState(delay === 0);
  if (delay === 0 && !isDue) setDue(true);
  useEffect(() => {
    if (isDue) return;
    const timer = setTimeout(() => setDue(true), delay);
    return () => clearTimeout(timer);
  }, [isDue, delay]);
  return isDue ? <View style={style}>{children}</View> : DelayComponent && <DelayComponent />;
}
