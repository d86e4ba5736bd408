export { createNewInstruction, instructionHasContent, instructionHasMedia } from './instruction';
export { markPaths, saveMark, withStamps } from './operations/marks';
