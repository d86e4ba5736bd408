export { PayPeriodSelectModal } from './payPeriod/PayPeriodSelectModal';
export { PayrollSettingsModal, TimeClockSettingsModal } from './sheets/settingsModals';
