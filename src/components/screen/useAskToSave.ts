import { useIsFocused, useNavigation } from '@react-navigation/native';
import { Keyboard } from 'react-native';
import { t } from '@/i18n';
import { useAlert } from '../dialogs/alert';
import { useBackCloses } from '../dialogs/useBackCloses';

interface AskToSaveOptions {
  hasChanges: () => boolean;
  save: () => void;
  /** What else it takes to leave without the changes. */
  drop?: () => void;
}

/** Asks before a screen is left with changes. Its own back button has to call `leave`, too. */
export function useAskToSave({ hasChanges, save, drop }: AskToSaveOptions) {
  const navigation = useNavigation();
  const alert = useAlert();
  const leave = () => {
    if (!hasChanges()) return navigation.goBack();
    Keyboard.dismiss();
    const leaveAnyway = () => {
      drop?.();
      navigation.goBack();
    };
    alert(t('common:unsaved_changes_title'), t('common:unsaved_changes_message'), [
      { text: t('common:dont_save'), onPress: leaveAnyway },
      { text: t('common:save'), onPress: save },
    ]);
  };
  const canGoBack = navigation.canGoBack();
  useBackCloses(useIsFocused() && canGoBack, leave, hasChanges);
  return { leave, canGoBack };
}
