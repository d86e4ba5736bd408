export { listenClients } from './listeners/clients';
export { changeClient, getClient } from './operations/clients';
export { getJob } from './operations/readJobs';
export { completeJobNote } from './operations/completeJobNote';
