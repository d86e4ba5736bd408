import { use } from 'react';
import { Platform, View, type ViewProps } from 'react-native';
import { EntryContext } from './entryContext';
import { SavingContext } from './savingContext';

/**
 * Holds all of a form that can be changed, and keeps fingers and keys off it while it is being saved. A press on one of its
 * buttons counts as an entry: most of them choose something.
 */
export const SavingLock = (props: ViewProps) => {
  const enter = use(EntryContext);
  return (
    // Phones would take the content out and put it back with each lock, and with it close the keyboard.
    <View collapsable={false} {...props} {...(isWeb && hearPresses(enter))} {...(use(SavingContext) && LOCKED)} />
  );
};

const isWeb = Platform.OS === 'web';

/** Buttons keep their clicks to themselves. Text fields have no tab index of their own. */
const hearPresses = (onPress: () => void): object => ({
  onPointerUp: ({ target }: { target: Element }) => target.closest('[tabindex="0"]') && onPress(),
});

/** React Native's types lack the browser's own. */
const LOCKED: object = isWeb ? { inert: true } : { pointerEvents: 'none' };
