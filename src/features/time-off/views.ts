export { TIME_OFF_PREVIEW_HEIGHT, TimeOffPreview } from './preview/TimeOffPreview';
