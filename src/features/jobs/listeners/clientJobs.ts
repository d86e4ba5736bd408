import { equalTo, orderByChild, query, ref } from 'firebase/database';
import type { Job } from '@/domain/records/job';
import { withLists } from '@/domain/utils/storedLists';
import { database, readValue } from '@/services/firebase/database';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';

type Jobs = Record<string, Job>;

/** Follows the jobs of one client; null when there are none. */
export function listenToClientJobs(pin: string, clientId: string, callback: (jobs: Jobs | null) => void): Stop {
  return addRealtimeListener(uniqueListenerId('client_jobs'), jobsOfClient(pin, clientId), (snapshot) =>
    callback(withAllLists(snapshot.val())),
  );
}

export async function fetchClientJobs(pin: string, clientId: string): Promise<Jobs | null> {
  return withAllLists(await readValue<Jobs>(jobsOfClient(pin, clientId)));
}

const jobsOfClient = (pin: string, clientId: string) =>
  query(ref(database(), `Jobs/${pin}`), orderByChild('client'), equalTo(clientId));

const withAllLists = (jobs: Jobs | null): Jobs | null =>
  jobs && Object.fromEntries(Object.entries(jobs).map(([id, job]) => [id, withLists(job)]));
