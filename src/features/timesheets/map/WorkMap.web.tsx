export { WorkMapPicture as WorkMap } from './WorkMapPicture';
