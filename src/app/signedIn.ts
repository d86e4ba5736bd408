/** Fetches the views that people see once they have signed in. Those made with this are there together. */
export const signedIn = () => import('./signedInViews');
