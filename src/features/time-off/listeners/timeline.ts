export { listenToTimeOffRequestsDateRange as listenToTimeline } from './requests';
