import { TurboModuleRegistry } from 'react-native';

/**
 * Whether the app was built with Firebase's service files. Ask before importing its phone libraries: without their native
 * code they fail while they load, and the bundler's runtime ends the app over that, whoever catches the error.
 */
export const hasNativeFirebase = (): boolean => Boolean(TurboModuleRegistry.get('NativeRNFBTurboApp'));
