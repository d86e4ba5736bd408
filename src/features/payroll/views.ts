export { PAY_ASSIST_HEIGHT, PayAssistContainer } from './marking/PayAssist';
