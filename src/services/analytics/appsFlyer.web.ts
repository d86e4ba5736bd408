// Attribution measures installs, and browsers have none.

export async function initAppsFlyer(): Promise<void> {}

export const onAppsFlyerLink = () => () => {};

export const getAppsFlyerId = async (): Promise<string | null> => null;
