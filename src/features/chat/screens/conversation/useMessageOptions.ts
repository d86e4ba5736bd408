import { useState } from 'react';
import { Keyboard } from 'react-native';
import { useToast } from '@/components/feedback/toast';
import type { Chat } from '@/domain/records/chat';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { copyText } from '@/services/device/copyText';
import { useAppDispatch } from '@/store/hooks';
import type { ShownMessage } from '../../conversation/chatComponentProps';
import {
  addAnnouncement,
  deleteAnnouncement,
  deleteMessage,
  editMessage,
  toggleReaction,
} from '../../operations/changes';

/** The selected message, and what its options and its editor do with it. */
export function useMessageOptions(chat: Chat | null, messages: readonly ShownMessage[]) {
  const dispatch = useAppDispatch();
  const toast = useToast();
  const [selected, setSelected] = useState<ShownMessage | null>(null);
  const [step, setStep] = useState<'options' | 'edit'>();
  const hideOptions = () => setStep((current) => (current === 'options' ? undefined : current));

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
      if (option === 'delete') void dispatch(deleteMessage(message, chat));
      if (option === 'announcement') void dispatch(addAnnouncement(message, chat));
      if (option === 'unPin') void dispatch(deleteAnnouncement(message));
    },
    onEdit([{ messageData = '' }]: [ShownMessage]) {
      if (chat && selected) void dispatch(editMessage({ ...selected, messageData }, chat));
      setStep(undefined);
    },
    onReaction(emoji: string, message: ShownMessage) {
      if (!chat) return;
      hideOptions();
      void dispatch(toggleReaction(emoji, message, chat));
      track('reaction');
    },
  };
}

const track = (value: string) => void trackAmplitude(AmplitudeEvents.message_interact, { value });
