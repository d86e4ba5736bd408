import { HttpError } from '../http';

export const invalid = (message: string) => new HttpError(400, 'INVALID_ARGUMENT', message);
export const denied = () => new HttpError(403, 'PERMISSION_DENIED', 'Missing or insufficient permissions.');
export const missing = (message: string) => new HttpError(404, 'NOT_FOUND', message);
export const exists = (message: string) => new HttpError(409, 'ALREADY_EXISTS', message);
export const outdated = (message: string) => new HttpError(400, 'FAILED_PRECONDITION', message);
export const aborted = (message: string) => new HttpError(409, 'ABORTED', message);

/** What the caller may learn of an error; one that nobody expected is logged and stays here. */
export function publicError(error: unknown): HttpError {
  if (error instanceof HttpError) return error;
  console.error(error);
  return new HttpError(500, 'INTERNAL', 'Internal error.');
}

const rpcCodes: Record<string, number> = {
  INVALID_ARGUMENT: 3,
  NOT_FOUND: 5,
  ALREADY_EXISTS: 6,
  PERMISSION_DENIED: 7,
  RESOURCE_EXHAUSTED: 8,
  FAILED_PRECONDITION: 9,
  ABORTED: 10,
  UNIMPLEMENTED: 12,
  INTERNAL: 13,
  UNAVAILABLE: 14,
  UNAUTHENTICATED: 16,
};

export const rpcCode = (error: HttpError) => rpcCodes[error.status] ?? 13;
