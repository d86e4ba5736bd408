export { listenClients } from './listeners/clients';
export { clientsOf } from './references';
export { addClient } from './operations/clients';
export { getJob } from './operations/readJobs';
export { completeJobNote } from './operations/updateJobs';
