import { useCallback, useRef, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { useIsOpen } from '@/components/dialogs/withFreshStart';
import { useToast } from '@/components/feedback/toast';
import { useAskToLeave } from '@/components/screen/useAskToLeave';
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
  // The page renders anew when the form has changes: it is held then.
  const [, setEdited] = useState(false);
  const takeForm = useCallback((form: SettingsFormHandle | null) => {
    settingsRef.current = form;
    if (form) setEdited(form.hasUpdate());
  }, []);
  const { busy: loading, write } = useWrite();
  // A screen that has nowhere to go back to starts its form afresh from what it saved.
  const [formKey, setFormKey] = useState(0);
  /** Where a save leads that was asked for on the way there. */
  const target = useRef<() => void>(undefined);

  const handleSave = async (form: SettingsEdit) => {
    const go = target.current ?? (navigation.canGoBack() ? navigation.goBack : undefined);
    const failure = { title: t('company:editing_error_title'), message: t('common:please_try_again') };
    if (!(await write(() => dispatch(saveSettings(form)), { failure }))) return;
    toast.show('Company updated successfully');
    if (isOpen() && go) go();
    else setFormKey((key) => key + 1);
  };
  const saveAndGo = (go: () => void) => {
    target.current = go;
    settingsRef.current?.triggerUpdate();
    target.current = undefined;
  };
  const { leave, leaveFor, canGoBack } = useAskToLeave(
    () => settingsRef.current?.hasUpdate() ?? false,
    (go) =>
      alert(t('common:unsaved_changes_title'), t('common:unsaved_changes_message'), [
        { text: t('common:dont_save'), onPress: go },
        { text: t('common:save'), onPress: () => saveAndGo(go) },
      ]),
  );
  return { loading, formKey, takeForm, handleSave, leave, leaveFor, canGoBack };
}
