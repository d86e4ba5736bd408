import { setStringAsync } from 'expo-clipboard';
import { useEffect, useRef, useState } from 'react';
import { useToast } from '@/components/feedback/toast';
import { fetchRemoteConfig, getInstallationToken } from '@/services/firebase/remoteConfig';

const QUICK = 1200;
const QUICK_PRESSES = 10;

/** A press copies the token by which support finds this installation; a run of quick ones fetches the configuration. */
export function useInstallationPresses(): () => void {
  const toast = useToast();
  const [token, setToken] = useState('');
  const last = useRef(0);
  const quickPresses = useRef(0);

  useEffect(() => {
    getInstallationToken().then(setToken, () => {});
  }, []);

  const refreshConfig = async () => {
    toast.show('Loading remote config values...');
    await fetchRemoteConfig();
    toast.show('Remote config values updated!');
  };

  return () => {
    const now = Date.now();
    const isQuick = now - last.current < QUICK;
    last.current = now;
    quickPresses.current = isQuick ? quickPresses.current + 1 : 0;
    if (!isQuick && token) void setStringAsync(token);
    if (quickPresses.current === QUICK_PRESSES) refreshConfig().catch(() => {});
  };
}
