import { isAvailableAsync } from 'expo-apple-authentication';
import { useEffect, useState } from 'react';
import { Platform } from 'react-native';

/** Nearly every iPhone has it: the button is there from the start, so that nothing moves when the phone answers. */
export function useAppleSignInSupport(): boolean {
  const [isSupported, setSupported] = useState(Platform.OS === 'ios');
  useEffect(() => {
    if (Platform.OS !== 'ios') return;
    isAvailableAsync().then(setSupported, () => setSupported(false));
  }, []);
  return isSupported;
}
