import type { ChatRecording } from '@/domain/records/chat';

export interface ChatSendButtonProps {
  /** The composer holds something to send. */
  hasText: boolean;
  canRecord: boolean;
  onSend: () => void;
  /** The file is still on this device. */
  onSendRecording: (recording: ChatRecording) => void;
  onRecordingActiveChange: (active: boolean) => void;
}
