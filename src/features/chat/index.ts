export { resumePendingMessages } from './operations/sending';
