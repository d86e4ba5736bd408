export { listenClients } from './listeners/clients';
export { addClient, getClient } from './operations/clients';
export { getJob } from './operations/readJobs';
export { completeJobNote } from './operations/completeJobNote';
