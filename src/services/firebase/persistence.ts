import AsyncStorage from '@react-native-async-storage/async-storage';
import { getReactNativePersistence } from 'firebase/auth';

/** Where the sign-in outlives the app. */
export const persistence = getReactNativePersistence(AsyncStorage);
