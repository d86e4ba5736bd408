/** Nothing is recorded in the browser, so nothing is missing. */
export const hasMicrophone = async (): Promise<boolean> => true;
export const askForMicrophone = hasMicrophone;
