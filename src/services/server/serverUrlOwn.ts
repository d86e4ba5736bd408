/** Of the machine on the phone's cable, while the app is developed: `npm run phone` leads this address there. */
export const getOwnServer = (): string => 'http://localhost:3000';
