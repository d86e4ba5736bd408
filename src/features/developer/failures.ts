import { isPermissionDenied } from '@/domain/utils/errors';

const FORBIDDEN = 403;

/** A test build shows the developers' screens to everybody, but the server answers only those on its list. */
export const REFUSAL = 'The server allows this to its developers only.';

/** What to say of a failure: that it was a refusal, or else the given text. */
export const explain = (error: unknown, otherwise: string): string => (isRefusal(error) ? REFUSAL : otherwise);

const isRefusal = (error: unknown): boolean =>
  (error instanceof Error && error.cause === FORBIDDEN) || isPermissionDenied(error);
