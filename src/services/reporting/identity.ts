import release from '../../../version.json';

/** What this build is: told to the crash reporter, compared with the oldest version allowed, shown to people. */
export const identity = { name: 'ovanto', ...release, id: process.env.BUILD_ID };
