import { record } from './recorder';
import type { ReportValues } from './reports';

// Attribution measures installs, and browsers have none.

export const logAppsFlyerEvent = (event: string, values: ReportValues) => record('appsFlyerEvent', event, values);

export async function initAppsFlyer(): Promise<void> {}

export const onAppsFlyerLink = () => () => {};

export const getAppsFlyerId = async (): Promise<string | null> => null;
