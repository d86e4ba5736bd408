/** What this build is: told to the crash reporter, compared with the oldest version allowed, shown to people. */
export const identity = { name: 'ovanto', version: '20.6.7', buildNumber: 578 } as const;
