import NetInfo from '@react-native-community/netinfo';
import { goOnline } from 'firebase/database';
import { AppState } from 'react-native';
import { database } from '@/services/firebase/database';

/** Nobody tells the SDK that the network or the server is back, and its next try may be minutes away. */
export function hurryConnection(): void {
  const connect = () => goOnline(database());
  NetInfo.addEventListener(({ isConnected }) => void (isConnected && connect()));
  AppState.addEventListener('change', (state) => void (state === 'active' && connect()));
}
