import type { ChatRecording } from '@/domain/records/chat';

export type UploadedRecording = Omit<ChatRecording, 'type' | 'local'>;

export interface ChatSendButtonProps {
  /** The composer holds something to send. */
  hasText: boolean;
  canRecord: boolean;
  onSend: () => void;
  /** Also called when the button has gone by the end of the upload. */
  onSendRecording: (recording: UploadedRecording) => void;
  onRecordingActiveChange: (active: boolean) => void;
}
