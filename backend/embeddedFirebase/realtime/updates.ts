import type { Path } from './paths';

/** What a listener is told: "d" replaces the data that it holds, "m" changes parts of it. */
export interface Update {
  action: 'd' | 'm';
  json: string;
}

/** A path below the listener's own and the JSON of what stands there now. */
export type Part = readonly [path: string, json: string];

export const merge = (parts: readonly Part[]): Update => ({
  action: 'm',
  json: `{${parts.map(([path, json]) => `${JSON.stringify(path)}:${json}`).join()}}`,
});

/** Built as text, because the JSON of the data is there already and shared by many messages. */
export function messageOf(path: Path, { action, json }: Update, tag: number | undefined): Buffer {
  const end = tag === undefined ? '' : `,"t":${tag}`;
  return Buffer.from(`{"t":"d","d":{"a":"${action}","b":{"p":${JSON.stringify(path.join('/'))},"d":${json}${end}}}}`);
}
