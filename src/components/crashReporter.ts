import Bugsnag from '@bugsnag/react-native';

/** The key stands in the phones' own configuration. */
export const startBugsnag = () => Bugsnag.start();

export { Bugsnag };
