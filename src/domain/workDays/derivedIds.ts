const GROUPS = 9;

/** A record id that follows from another one: the same purpose always gives the same id. */
export function deriveId(id: string, purpose: string): string {
  const source = `${id}/${purpose}`;
  // FNV-1a; each group of digits takes in the whole source again, so that the id has the length of a random one.
  let hash = 0x811c9dc5;
  return Array.from({ length: GROUPS }, () => {
    for (let index = 0; index < source.length; index++) {
      hash = Math.imul(hash ^ source.charCodeAt(index), 0x01000193);
    }
    return (hash >>> 16).toString(16).padStart(4, '0');
  }).join('');
}
