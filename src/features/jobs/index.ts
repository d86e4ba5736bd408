export { listenClients } from './listeners/clients';
export { addClient } from './operations/clients';
export { getJob } from './operations/readJobs';
export { completeJobNote } from './operations/updateJobs';
