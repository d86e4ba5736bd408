export { ClientPickerInput } from './clients/ClientPickerInput';
export { AddJobModal } from './editor/AddJobModal';
export { FileButtons } from './files/FileButtons';
export { FilesCarousel } from './files/FilesCarousel';
export { JobsTabDrawerContent } from './list/JobsTabDrawerContent';
export { JobPickerModal } from './pickers/JobPickerModal';
