import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useState } from 'react';

/** Holds the ids of jobs and of clients alike. */
const KEY = 'LAST_PICKED_JOB';
const MAX_PICKS = 3;

/** The last picks on this device as they were when the picker opened, the newest first. No failure disturbs a pick. */
export function useRecentPicks() {
  const [recentIds, setRecentIds] = useState<readonly string[]>([]);
  useEffect(() => void readPicks().then(setRecentIds, ignore), []);
  const remember = (id: string) => {
    if (recentIds.includes(id)) return;
    AsyncStorage.setItem(KEY, JSON.stringify([id, ...recentIds].slice(0, MAX_PICKS))).catch(ignore);
  };
  return { recentIds, remember };
}

async function readPicks(): Promise<string[]> {
  const picks: unknown = JSON.parse((await AsyncStorage.getItem(KEY)) ?? '[]');
  return Array.isArray(picks) ? picks.filter((id) => typeof id === 'string') : [];
}

const ignore = () => {};
