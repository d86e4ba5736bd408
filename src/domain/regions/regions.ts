import { callingCodes } from './callingCodes';
import { countries, type Country } from './countries';
import { currencies } from './currencies';

/** Region codes are ISO 3166-1 alpha-2 codes in either letter case; of three letters only the first two count. */
export function trimLocale(code: string): string {
  return code.length === 3 ? code.slice(0, 2) : code;
}

/** The countries a company can choose from, by name. */
export function getRegionData(): readonly Country[] {
  return countries;
}

export function getSelectedLocaleIndex(regions: readonly Country[], code: string): number {
  const alpha2 = lowerCode(code);
  return regions.findIndex((region) => region.alpha2 === alpha2);
}

/** A region's flag out of the set of flags by lower-case code; the one of the United States for unknown regions. */
export function getFlag<Flag>(flags: Readonly<Record<string, Flag>> & { us: Flag }, code = ''): Flag {
  return flags[lowerCode(code)] ?? flags.us;
}

export function getCallingCode(code: string): string | undefined {
  return callingCodes.get(lowerCode(code));
}

/** A region's currency; dollars for unknown regions. */
export function currencyOfRegion(code?: string | null): string {
  return currencies.get(trimLocale((code || 'US').toUpperCase())) ?? 'USD';
}

/** The same for callers that wait for it. */
export async function getCurrencyCode(code?: string | null): Promise<string> {
  return currencyOfRegion(code);
}

function lowerCode(code: string): string {
  return trimLocale(code.toLowerCase());
}
