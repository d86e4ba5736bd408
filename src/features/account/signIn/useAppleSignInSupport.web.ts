/** A window of Apple's own opens in any browser. */
export const useAppleSignInSupport = (): boolean => true;
