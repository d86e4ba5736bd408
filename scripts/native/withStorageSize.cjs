const { withGradleProperties } = require('expo/config-plugins');

/** Android's key-value store is made for 6 MB; the stored state of a company of 200 people needs more. */
module.exports = (config) =>
  withGradleProperties(config, ({ modResults, ...rest }) => ({
    ...rest,
    modResults: [...modResults, { type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '20' }],
  }));
