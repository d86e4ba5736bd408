export { TimeOffPreview } from './preview/TimeOffPreview';
