import { useState } from 'react';
import { Keyboard } from 'react-native';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { useToast } from '@/components/feedback/toast';
import type { Chat } from '@/domain/records/chat';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { copyText } from '@/services/device/copyText';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import type { Draft, ShownMessage } from '../../conversation/chatComponentProps';
import {
  addAnnouncement,
  deleteAnnouncement,
  deleteMessage,
  editMessage,
  toggleReaction,
} from '../../operations/changes';

/** The selected message, and what its options and its editor do with it. */
export function useMessageOptions(chat: Chat | null, messages: readonly ShownMessage[], draft?: Draft) {
  const dispatch = useAppDispatch();
  const toast = useToast();
  const write = useOverlappingWrites();
  const [selected, setSelected] = useState<ShownMessage | null>(draft?.edited ?? null);
  const [step, setStep] = useState<'options' | 'edit' | undefined>(draft?.edited && 'edit');
  const hideOptions = () => setStep((current) => (current === 'options' ? undefined : current));

  const change = (operation: AppThunk<Promise<void>>) =>
    write(() => dispatch(operation), { failure: { toast: t('common:network_error_toast') } });

  async function copy({ messageData }: ShownMessage): Promise<void> {
    if (!messageData) return;
    const isCopied = await copyText(messageData).catch(() => false);
    toast.show(t(isCopied ? 'common:copied_clipboard' : 'errors:common_title'));
  }

  return {
    /** As it is now: others go on reacting while its options are open. */
    selectedMessage: selected && (messages.find(({ id }) => id === selected.id) ?? selected),
    showsOptions: step === 'options',
    isEdit: step === 'edit',
    hideOptions,
    cancelEditing: () => setStep(undefined),

    showOptions(message: ShownMessage) {
      Keyboard.dismiss();
      setSelected(message);
      setStep('options');
    },
    onOption(message: ShownMessage, option: string) {
      track(option);
      if (!chat) return;
      if (option === 'copy') void copy(message);
      if (option === 'edit') setStep('edit');
      if (option === 'delete') void change(deleteMessage(message, chat));
      if (option === 'announcement') void change(addAnnouncement(message, chat));
      if (option === 'unPin') void change(deleteAnnouncement(message));
    },
    async onEdit([{ messageData = '' }]: [ShownMessage]) {
      if (chat && selected) await dispatch(editMessage({ ...selected, messageData }, chat));
    },
    onReaction(emoji: string, message: ShownMessage) {
      if (!chat) return;
      hideOptions();
      void change(toggleReaction(emoji, message, chat));
      track('reaction');
    },
  };
}

const track = (value: string) => void trackAmplitude(AmplitudeEvents.message_interact, { value });
