import { HttpError } from '../http';

/** An error of the sign-in service: the client knows it by the word, as EMAIL_EXISTS. */
export function refusal(word: string, explanation?: string): HttpError {
  return new HttpError(400, 'INVALID_ARGUMENT', explanation ? `${word} : ${explanation}` : word);
}
