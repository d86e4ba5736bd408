export { listenClients } from './listeners/clients';
export { listenJobDetails, listenJobs } from './listeners/jobs';
export { listenToStorageUsed } from './listeners/storageUsed';
