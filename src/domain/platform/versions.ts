/** Orders versions by their numeric parts: "20.10.0" comes after "20.6.7", and "2.0" equals "2". */
export function compareVersions(a: string, b: string): number {
  const [left, right] = [parts(a), parts(b)];
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const difference = (left[i] ?? 0) - (right[i] ?? 0);
    if (difference !== 0) return Math.sign(difference);
  }
  return 0;
}

function parts(version: string): number[] {
  return version.split('.').map((part) => parseInt(part, 10) || 0);
}
