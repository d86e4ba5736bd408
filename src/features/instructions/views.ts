export { InstructionsManager } from './editor/InstructionsManager';
export { MultilineInput } from './editor/MultilineInput';
export { type OnUpload, useFormAfterUploads, useSaveAfterUploads } from './editor/useSaveAfterUploads';
export { InstructionItem } from './list/InstructionItem';
export { InstructionList, type InstructionListProps } from './list/InstructionList';
export { JobInstructionList } from './list/JobInstructionList';
export { useMarks } from './list/useMarks';
export { withInstructionMessaging } from './list/withInstructionMessaging';
