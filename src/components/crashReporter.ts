import Bugsnag from '@bugsnag/react-native';

/** The key stands in the phones' own configuration. Fails without it. */
export const startBugsnag = () => void Bugsnag.start();

export { Bugsnag };
