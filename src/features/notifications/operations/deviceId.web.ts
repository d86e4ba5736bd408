/** One entry for all browsers of a person. */
export const getDeviceId = async (): Promise<string> => 'web';
