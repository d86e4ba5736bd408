/** An app that was built for a Firebase project loads the window of its Google sign-in, and Analytics, from there. */
const GOOGLE = process.env.EXPO_PUBLIC_FIREBASE_CONFIG
  ? ' https://apis.google.com https://www.googletagmanager.com'
  : '';

/**
 * What a browser may do with an answer that it opens as a page. Uploaded files come from the same origin as the app, and
 * no page of another site may show one of ours in a frame.
 */
export const POLICIES = {
  /** The app and the server's own pages run their own scripts alone. */
  page: `script-src 'self'${GOOGLE}; object-src 'none'; base-uri 'none'; frame-ancestors 'none'`,
  media: "script-src 'none'; frame-ancestors 'none'",
  /** For all the rest. */
  sealed: "default-src 'none'; sandbox; frame-ancestors 'none'",
};

export const POLICY = 'Content-Security-Policy';
