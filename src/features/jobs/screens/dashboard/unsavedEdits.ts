import { useNavigation } from '@react-navigation/native';
import { createContext, use, useCallback, useEffect, useMemo, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { useAskToLeave } from '@/components/screen/useAskToLeave';
import { t } from '@/i18n';

/** What somebody has changed in a card and not stored yet. */
interface UnsavedEdit {
  /** It is on its way, or waits for its images. */
  isSaving: boolean;
  save: () => void;
}

interface UnsavedEdits {
  /** Answers with what takes it off again. */
  add: (edit: UnsavedEdit) => () => void;
  /** The page closes as soon as all is stored. */
  isLeaving: boolean;
  stay: () => void;
}

export const UnsavedEditsContext = createContext<UnsavedEdits>({
  add: () => () => {},
  isLeaving: false,
  stay: () => {},
});

/** For a card: its page is not left without a question while it `isChanged`. */
export function useUnsavedEdit(isChanged: boolean, isSaving: boolean, save: () => void): void {
  const { add, isLeaving, stay } = use(UnsavedEditsContext);
  const latest = useUpdatedRef(save);
  useEffect(
    () => (isChanged ? add({ isSaving, save: () => latest.current() }) : undefined),
    [add, isChanged, isSaving, latest],
  );
  // Its save has failed, or more was typed meanwhile.
  const mustStay = isLeaving && isChanged && !isSaving;
  useEffect(() => {
    if (mustStay) stay();
  }, [mustStay, stay]);
}

/** For the page. A save that is under way is waited for: if it fails, the text is still there. */
export function useAskToSave() {
  const navigation = useNavigation();
  const alert = useAlert();
  const [edits, setEdits] = useState<readonly UnsavedEdit[]>([]);
  const [isLeaving, setLeaving] = useState(false);
  const add = useCallback((edit: UnsavedEdit) => {
    setEdits((held) => [...held, edit]);
    return () => setEdits((held) => held.filter((other) => other !== edit));
  }, []);
  const unsavedEdits = useMemo(() => ({ add, isLeaving, stay: () => setLeaving(false) }), [add, isLeaving]);

  useOnChange(isLeaving && edits.length === 0, (isDone) => {
    if (!isDone) return;
    setLeaving(false);
    if (navigation.isFocused()) navigation.goBack();
  });

  const { leave, canGoBack } = useAskToLeave(
    () => edits.length > 0,
    (goBack) => {
      const typed = edits.filter((edit) => !edit.isSaving);
      const saveAndLeave = () => {
        typed.forEach(({ save }) => save());
        setLeaving(true);
      };
      if (typed.length === 0) return saveAndLeave();
      alert(t('common:unsaved_changes_title'), t('common:unsaved_changes_message'), [
        { text: t('common:save'), onPress: saveAndLeave },
        { text: t('common:dont_save'), onPress: goBack },
        { text: t('common:cancel'), style: 'cancel' },
      ]);
    },
  );
  return { unsavedEdits, leave, canGoBack };
}
