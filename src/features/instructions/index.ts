export { createNewInstruction, instructionHasContent } from './instruction';
export { markPaths, saveMark, withStamps } from './operations/marks';
