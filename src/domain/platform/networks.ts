/** Whoever has one address of the newer kind has 2^64 of them, which begin alike. */
export const networkOf = (address: string) => startOf(address, 4);

/** A line may have 65,536 such networks; but mobile carriers give one to each phone, so limits go by the network. */
export const lineOf = (address: string) => startOf(address, 3);

function startOf(address: string, groups: number): string {
  if (!address.includes(':') || address.includes('.')) return address;
  const [start = [], end = []] = address.split('::').map((part) => part.split(':').filter(Boolean));
  const between = Array.from({ length: 8 - start.length - end.length }, () => '0');
  return [...start, ...between, ...end].slice(0, groups).join(':');
}
