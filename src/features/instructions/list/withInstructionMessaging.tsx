import { type ComponentType, useCallback } from 'react';
import type { Instruction } from '@/domain/records/instruction';
import { rootNavigation } from '@/services/navigation/navigationRef';

export interface InstructionMessagingProps {
  /** `users` are put into the chat when it is created. */
  openChat: (instruction: Instruction, instructionType: 'job' | 'schedule', users?: string[]) => void;
}

interface Owner {
  jobId?: string | null;
  scheduleId?: string | null;
}

/** Gives a list the action that opens the task chat of one of its instructions. */
export function withInstructionMessaging<Props extends object>(List: ComponentType<Props & InstructionMessagingProps>) {
  return function WithInstructionMessaging(props: Props & Owner) {
    const { jobId = null, scheduleId = null } = props;
    const openChat = useCallback<InstructionMessagingProps['openChat']>(
      ({ id }, instructionType, users = []) => {
        const params = { chatId: id, instructionId: id, instructionType, scheduleId, jobId, users };
        rootNavigation.navigate('task-chat', params);
      },
      [jobId, scheduleId],
    );
    return <List {...props} openChat={openChat} />;
  };
}
