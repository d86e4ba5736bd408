export { listenToTimeOffBalances } from './listeners/balances';
export { listenToPendingRequests } from './listeners/pendingRequests';
export { listenToTimeOffPolicies } from './listeners/policies';
export { TimeOffRequestDateRangeLoader } from './listeners/TimeOffRequestDateRangeLoader';
export { loadBalanceHistory, updateBalances } from './operations/balances';
export { fetchTimeOffRequests } from './operations/fetchTimeOffRequests';
export { deleteTimeOffPolicy, saveTimeOffPolicy } from './operations/policies';
export { approveRequest, deleteTimeOffRequest, saveTimeOffRequest } from './operations/requests';
export { requestsOf } from './references';
