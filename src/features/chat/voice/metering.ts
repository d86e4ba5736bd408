/** A signature holds the levels of a recording in whole decibels: "-41.-28.-7". */
export const readLevels = (signature: string): number[] =>
  signature ? signature.split('.').map(Number).filter(Number.isFinite) : [];

export const appendLevel = (signature: string, level: number): string =>
  `${signature}${signature && '.'}${Math.round(level)}`;

const MAX_SIGNATURE_LENGTH = 20_000;

/** The database takes no endless signature: a long one loses every other level. */
export function shortenSignature(signature: string): string {
  if (signature.length <= MAX_SIGNATURE_LENGTH) return signature;
  return shortenSignature(
    readLevels(signature)
      .filter((_level, index) => index % 2 === 0)
      .join('.'),
  );
}

/** Stretches or squeezes the values to a count, keeping the first and the last. */
export function resampleAudioFrequencies(values: readonly number[], count: number): number[] {
  if (count <= 0 || values.length === 0) return [];
  if (count === 1) return [values.reduce((sum, value) => sum + value) / values.length];
  const step = (values.length - 1) / (count - 1);
  return Array.from({ length: count }, (_, index) => {
    const position = index * step;
    const low = values[Math.floor(position)] ?? 0;
    const high = values[Math.ceil(position)] ?? low;
    return low + (high - low) * (position % 1);
  });
}

/** "01:07". */
export function timeText(milliseconds: number): string {
  const seconds = Math.floor(milliseconds / 1000) || 0;
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
}
