import { useIsFocused, useNavigation } from '@react-navigation/native';
import { Keyboard } from 'react-native';
import { useBackCloses } from '../dialogs/useBackCloses';

/** Lets a screen `ask` before it is left, where that is needed. Its own back button has to call `leave`, too. */
export function useAskToLeave(isNeeded: () => boolean, ask: (goBack: () => void) => void) {
  const navigation = useNavigation();
  const leave = () => {
    if (!isNeeded()) return navigation.goBack();
    Keyboard.dismiss();
    ask(navigation.goBack);
  };
  const canGoBack = navigation.canGoBack();
  useBackCloses(useIsFocused() && canGoBack, leave, isNeeded);
  return { leave, canGoBack };
}
