import { useEffect, useState } from 'react';
import { listenToConnection } from '@/services/firebase/database';
import { useAppSelector } from '@/store/hooks';

/** Whether the server is reached. After a break that takes some seconds longer than until the device is online. */
export function useConnection(): boolean {
  const [isUp, setUp] = useState(false);
  useEffect(() => listenToConnection(setUp), []);
  return useAppSelector((state) => state.network.connected) && isUp;
}
