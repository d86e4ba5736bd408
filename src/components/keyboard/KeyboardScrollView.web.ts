/** The browser does it by itself. */
export { ScrollView as KeyboardScrollView } from '../scrolling/ScrollView';
