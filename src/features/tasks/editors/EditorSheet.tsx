import { Fragment, type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { AppTheme } from '@/components/theme';
import { type OnUpload, useSaveAfterUploads } from '@/features/instructions/views';
import type { Lookup } from '@/i18n';
import { useWrite } from '@/components/dialogs/useWrite';

export interface EditorHandle<Item> {
  /** Without an item, a new one is made. */
  open: (item?: Item) => void;
  close: () => void;
}

export interface FormHandle<Item> {
  /** Also marks the fields that are missing. */
  getValue: () => { value: Item; errors: Record<string, boolean> };
}

interface EditorSheetProps<Item> {
  title: string;
  t: Lookup;
  onSave: (item: Item, opened: Item | null) => Promise<void>;
  onDismiss?: () => void;
  ref?: Ref<EditorHandle<Item>>;
  children: (opened: Item | undefined, form: Ref<FormHandle<Item>>, close: () => void, onUpload: OnUpload) => ReactNode;
}

interface Opening<Item> {
  /** Each opening starts the form afresh, also while the one before is still fading out. */
  count: number;
  visible: boolean;
  item?: Item;
}

/** The sheet around the form of a task or a group. It closes when the save has succeeded. */
export function EditorSheet<Item>({ title, t, onSave, onDismiss, ref, children }: EditorSheetProps<Item>) {
  const alert = useAlert();
  const { bottom } = useSafeAreaInsets();
  const form = useRef<FormHandle<Item>>(null);
  const [opening, setOpening] = useState<Opening<Item>>({ count: 0, visible: false });
  const { busy: saving, write } = useWrite();

  useImperativeHandle(
    ref,
    () => ({
      open: (item) => setOpening(({ count }) => ({ count: count + 1, visible: true, item })),
      close: () => setOpening((current) => ({ ...current, visible: false })),
    }),
    [],
  );
  // A late answer must not close a form that was opened since.
  const close = () =>
    setOpening((current) => (current.count === opening.count ? { ...current, visible: false } : current));

  const save = async () => {
    if (!form.current) return;
    const { value, errors } = form.current.getValue();
    if (Object.values(errors).includes(true)) {
      return alert(t('errors:missing_fields_title'), t('errors:missing_fields_message'));
    }
    if (await write(() => onSave(value, opening.item ?? null))) close();
  };

  const { onUpload, waiting, requestSave } = useSaveAfterUploads(save, opening.visible);

  const header = () => (
    <ModalTitleHeader
      title={title}
      onRequestClose={close}
      HeaderRight={
        <ButtonSmall bigPadding label={t('common:save')} loading={saving || waiting} onPress={requestSave} />
      }
    />
  );
  return (
    <FullBottomSheetModal
      visible={opening.visible}
      onRequestClose={close}
      onDismiss={onDismiss}
      headerComponent={header}
    >
      <View style={[AppTheme.flexGrow, { paddingBottom: bottom }]}>
        <Fragment key={opening.count}>{children(opening.item, form, close, onUpload)}</Fragment>
      </View>
    </FullBottomSheetModal>
  );
}
