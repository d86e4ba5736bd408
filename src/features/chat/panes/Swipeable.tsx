export { GestureDetector as Swipeable } from 'react-native-gesture-handler';
