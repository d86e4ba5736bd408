/** Whoever has one address of the newer kind has 2^64 of them, which begin alike. */
export function networkOf(address: string): string {
  if (!address.includes(':') || address.includes('.')) return address;
  const [start = [], end = []] = address.split('::').map((part) => part.split(':').filter(Boolean));
  const between = Array.from({ length: 8 - start.length - end.length }, () => '0');
  return [...start, ...between, ...end].slice(0, 4).join(':');
}
