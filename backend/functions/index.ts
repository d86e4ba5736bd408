export { api } from './api';
export { createEmailLink } from './emailLinks';
export { generateHereOAuthToken } from './geocoding';
export { sendOutbox } from './outgoing/outbox';
