import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import type { OnMediaPicked } from '@/components/media/mediaOptions';
import { alertCommonError, presentAlert } from '@/domain/platform/alerts';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch } from '@/store/hooks';
import { getChatType } from '../../chatKinds';
import type { OnSend } from '../../conversation/chatComponentProps';
import { createMessage } from '../../messages';
import { addMessage } from '../../operations/sending';

/** Sends to this chat of this company, whichever is open by the time a picker or a recording is done. */
export function useSending(chat: Chat | null, pin: string, userId: string) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const toast = useToast();

  async function send(message: ChatMessage, to: Chat): Promise<void> {
    const outcome = await dispatch(addMessage(message, to, pin));
    if (outcome === 'readOnly') alertCommonError(alert, t);
    if (outcome === 'uploadFailed' && message.messageType === 'audio') {
      toast.show(t('chatMessaging:audio_failed_to_upload'), 'bottom');
    } else if (outcome === 'uploadFailed') {
      presentAlert(alert, t('translation:media_error_title'), t('translation:media_error_message'), t);
    }
    if (outcome === 'closed') toast.show(t('chatMessaging:closed'));
    if (outcome === 'failed') toast.show(t('common:network_error_toast'));
    if (outcome === 'sent' || outcome === 'failed') {
      void trackAmplitude(AmplitudeEvents.message_send, { value: getChatType(to), type: message.messageType });
    }
  }

  const onSend: OnSend = (messages, messageType = 'text', media) => {
    if (!chat) return;
    const [given] = messages ?? [];
    if (given && 'id' in given) return void send(given, chat);
    const content = media ? { messageMedia: media } : { messageData: given?.text ?? '' };
    void send(createMessage(chat, userId, { messageType, ...content }), chat);
  };

  const onMediaPicked: OnMediaPicked = (picked, messageType) => {
    if (!chat) return alertCommonError(alert, t);
    const messageMedia = picked.map(({ type, uri, width, height }) => {
      return { type, uri, width, height, storagePath: null, local: true };
    });
    void send(createMessage(chat, userId, { messageType, messageMedia }), chat);
  };

  return { onSend, onMediaPicked };
}
