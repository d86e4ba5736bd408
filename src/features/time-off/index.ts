export { listenToTimeOffBalances } from './listeners/balances';
export { listenToPendingRequests } from './listeners/pendingRequests';
export { listenToTimeOffPolicies } from './listeners/policies';
export { TimeOffRequestDateRangeLoader } from './listeners/TimeOffRequestDateRangeLoader';
export { useTimeOffRequestLoading } from './listeners/useTimeOffRequestLoading';
export { loadBalanceHistory, updateBalances } from './operations/balances';
export { fetchTimeOffRequests } from './operations/fetchTimeOffRequests';
export { deleteTimeOffPolicy, saveTimeOffPolicy } from './operations/policies';
export { approveRequest, deleteTimeOffRequest, saveTimeOffRequest } from './operations/requests';
export {
  generateDefaultTimeOffPolicyState,
  stateToTimeOffPolicy,
  timeOffPolicyToState,
  type TimeOffPolicyState,
} from './policyForm';
export { requestsOf } from './references';
export { getSpanOfDayText, getTimeOffRequestStatusColor, getTimeOffRequestStatusText } from './requestTexts';
export { TimeOffVideos } from './videos';
