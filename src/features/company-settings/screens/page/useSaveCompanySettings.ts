import { useIsFocused } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useBackCloses } from '@/components/dialogs/useBackCloses';
import { useWrite } from '@/components/dialogs/useWrite';
import { useIsOpen } from '@/components/dialogs/withFreshStart';
import { useToast } from '@/components/feedback/toast';
import { saveSettings, type SettingsEdit } from '@/features/account';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch } from '@/store/hooks';
import type { SettingsFormHandle } from '../../form/contract';

/** Saves the form of a settings screen, and asks before the screen is left with changes. */
export function useSaveCompanySettings() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const alert = useAlert();
  const toast = useToast();
  const isOpen = useIsOpen(true);
  const settingsRef = useRef<SettingsFormHandle>(null);
  const { busy: loading, write } = useWrite();
  // A screen that has nowhere to go back to starts its form afresh from what it saved.
  const [formKey, setFormKey] = useState(0);

  const handleSave = async (form: SettingsEdit) => {
    const failure = { title: t('company:editing_error_title'), message: t('common:please_try_again') };
    if (!(await write(() => dispatch(saveSettings(form)), { failure }))) return;
    toast.show('Company updated successfully');
    if (isOpen() && navigation.canGoBack()) navigation.goBack();
    else setFormKey((key) => key + 1);
  };
  const hasUpdate = () => settingsRef.current?.hasUpdate() ?? false;
  const handleNavigateBack = () => {
    if (!hasUpdate()) return navigation.goBack();
    Keyboard.dismiss();
    alert(t('common:unsaved_changes_title'), t('common:unsaved_changes_message'), [
      { text: t('common:dont_save'), onPress: navigation.goBack },
      { text: t('common:save'), onPress: () => settingsRef.current?.triggerUpdate() },
    ]);
  };
  const canGoBack = navigation.canGoBack();
  useBackCloses(useIsFocused() && canGoBack, handleNavigateBack, hasUpdate);
  return { loading, formKey, settingsRef, handleSave, handleNavigateBack, canGoBack };
}
