export interface HoldState {
  /** "asking" waits for the permission, "starting" for the panel to come in. */
  phase: 'idle' | 'asking' | 'starting' | 'recording' | 'sending';
  /** Hands-free: it goes on without the finger. */
  locked: boolean;
  /** A finished file was played: nothing can be added to it. */
  sound: 'running' | 'paused' | 'finished';
}

export type HoldEvent =
  | 'hold'
  | 'holdWithoutPermission'
  | 'answered'
  | 'panelShown'
  | 'lock'
  | 'toggle'
  | 'finished'
  | 'release'
  | 'interrupt'
  | 'send'
  | 'discard'
  | 'sent';

export type HoldEffect = 'ask' | 'open' | 'record' | 'pause' | 'send' | 'close';

export const IDLE: HoldState = { phase: 'idle', locked: false, sound: 'running' };

/** The next state of the voice button, and what has to be done on the way there. */
export function holdToRecord(state: HoldState, event: HoldEvent): [HoldState, HoldEffect?] {
  const { phase, locked, sound } = state;
  const sends = event === (locked ? 'send' : 'release');
  if (phase === 'idle') {
    if (event === 'hold') return [{ ...IDLE, phase: 'starting' }, 'open'];
    if (event === 'holdWithoutPermission') return [{ ...IDLE, phase: 'asking' }, 'ask'];
  } else if (phase === 'asking') {
    if (event === 'answered') return [IDLE];
  } else if (phase === 'sending') {
    if (event === 'sent') return [IDLE, 'close'];
  } else if (event === 'discard') {
    return [IDLE, 'close'];
  } else if (event === 'lock') {
    return [{ ...state, locked: true }];
  } else if (phase === 'starting') {
    if (event === 'panelShown') return [{ ...state, phase: 'recording' }, 'record'];
    if (sends || event === 'interrupt') return [IDLE, 'close'];
  } else {
    if (sends) return [{ ...state, phase: 'sending' }, 'send'];
    // A call came in: whoever spoke decides what becomes of the half message.
    if (event === 'interrupt') return [{ ...state, locked: true, sound: 'paused' }, 'pause'];
    if (event === 'finished') return [{ ...state, sound: 'finished' }];
    if (event === 'toggle' && sound === 'running') return [{ ...state, sound: 'paused' }, 'pause'];
    if (event === 'toggle' && sound === 'paused') return [{ ...state, sound: 'running' }, 'record'];
  }
  return [state];
}
