export { createNewInstruction, instructionHasContent, instructionHasMedia } from './instruction';
