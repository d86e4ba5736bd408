export { getChatInstruction, getChatType, isGroupChat, isJobTaskChat, isTaskChat, isTeamChat } from './chatKinds';
export { resumePendingMessages } from './operations/sending';
