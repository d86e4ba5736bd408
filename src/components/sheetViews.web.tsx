/** Centre modals stand in for sheets, and plain views for theirs. */
export { FlatList as SheetFlatList, ScrollView as SheetScrollView, View as SheetView } from 'react-native';
export { TextInput as SheetTextInput } from './TextInput';
