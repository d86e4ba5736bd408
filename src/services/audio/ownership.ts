export type Activity = 'recording' | 'playing';

/** Who has the microphone or the speaker, running or paused. There is never more than one. */
export interface Owner {
  client: string;
  activity: Activity;
}

export type AudioRequest =
  | ({ type: 'start' | 'pause' } & Owner)
  /** What is left out matches anything. */
  | ({ type: 'stop' } & Partial<Owner>);

export type Step = 'stop' | 'start' | 'pause' | 'resume';

/** What the device has to do for a request, in order. */
export function planSteps(owner: Owner | undefined, request: AudioRequest): Step[] {
  if (!owner) return request.type === 'start' ? ['start'] : [];
  const { client = owner.client, activity = owner.activity } = request;
  const isMeant = client === owner.client && activity === owner.activity;
  if (request.type === 'start') return isMeant ? ['resume'] : ['stop', 'start'];
  return isMeant ? [request.type] : [];
}
