export type RefusalStatus = 'permission_denied' | 'invalid' | 'invalid_token' | 'datastale' | 'too_big';

/** A request that is answered with an error; the status is the protocol's own word. */
export class Refusal extends Error {
  constructor(
    readonly status: RefusalStatus,
    message: string,
  ) {
    super(message);
  }
}
