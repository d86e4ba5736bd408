import { equalTo, onValue, orderByChild, query, ref } from 'firebase/database';
import type { Job } from '@/domain/records/job';
import { database, readValue } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';

type Jobs = Record<string, Job>;

/** Follows the jobs of one client; null when there are none. */
export function listenToClientJobs(pin: string, clientId: string, callback: (jobs: Jobs | null) => void): Stop {
  return onValue(jobsOfClient(pin, clientId), (snapshot) => callback(snapshot.val()), notify);
}

export function fetchClientJobs(pin: string, clientId: string): Promise<Jobs | null> {
  return readValue(jobsOfClient(pin, clientId));
}

const jobsOfClient = (pin: string, clientId: string) =>
  query(ref(database(), `Jobs/${pin}`), orderByChild('client'), equalTo(clientId));
