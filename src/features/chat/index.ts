export { getChatInstruction, getChatType, isGroupChat, isJobTaskChat, isTaskChat, isTeamChat } from './chatKinds';
