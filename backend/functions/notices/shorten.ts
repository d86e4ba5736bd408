const LONGEST_BODY = 200;

/** A push has little room. */
export const shorten = (text: string) =>
  text.length > LONGEST_BODY ? `${text.slice(0, LONGEST_BODY - 1).trimEnd()}…` : text;
