export { PAY_ASSIST_HEIGHT, PayAssistContainer } from './marking/PayAssist';
export { PayDayManager } from './reminder/PayDayManager';
