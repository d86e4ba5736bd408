/** Centre modals stand in for sheets, and plain views for theirs. */
export { FlatList as SheetFlatList, View as SheetView } from 'react-native';
export { ScrollView as SheetScrollView } from '../scrolling/ScrollView';
export { TextInput as SheetTextInput } from '../inputs/TextInput';
