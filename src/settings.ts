/**
 * What a build can be told from outside: the variables of `.env`, read when the app is built.
 * Every setting has a default for a start on one machine; an empty one switches its service off.
 */
const text = (value: string | undefined, fallback = ''): string => value || fallback;

const firebase = text(process.env.EXPO_PUBLIC_FIREBASE_CONFIG);

export interface FirebaseSettings {
  apiKey: string;
  authDomain?: string;
  projectId: string;
  appId: string;
  storageBucket: string;
  databaseURL: string;
  messagingSenderId?: string;
  measurementId?: string;
}

export const settings = {
  /** Address of the system. Empty: the web app uses its own origin, Android phones in development the machine on their cable. */
  SERVER_URL: text(process.env.EXPO_PUBLIC_SERVER_URL),
  /** "1" marks a build for testers, which a passcode locks. */
  TEST_APP: process.env.EXPO_PUBLIC_TEST_APP === '1',
  AMPLITUDE_API_KEY: text(process.env.EXPO_PUBLIC_AMPLITUDE_API_KEY),
  BUGSNAG_API_KEY: text(process.env.EXPO_PUBLIC_BUGSNAG_API_KEY),
  APPSFLYER_KEY: text(process.env.EXPO_PUBLIC_APPSFLYER_KEY),
  /** The app's number in the App Store, which attribution asks for on iOS. */
  APP_STORE_ID: text(process.env.EXPO_PUBLIC_APP_STORE_ID),
  /** Google's client id for sign-in. */
  WEB_CLIENT_ID: text(process.env.EXPO_PUBLIC_WEB_CLIENT_ID),
  /** The same for iOS. Empty: the one in Firebase's service file. */
  IOS_CLIENT_ID: text(process.env.EXPO_PUBLIC_IOS_CLIENT_ID),
  /** Android's maps end the app without it. */
  GOOGLE_ANDROID_MAPS_API_KEY: text(process.env.EXPO_PUBLIC_GOOGLE_ANDROID_MAPS_API_KEY),
  GOOGLE_WEB_STATIC_MAPS_API_KEY: text(process.env.EXPO_PUBLIC_GOOGLE_WEB_STATIC_MAPS_API_KEY),
  /** A Firebase project's web configuration. Empty: the embedded backend. */
  FIREBASE: firebase ? (JSON.parse(firebase) as FirebaseSettings) : undefined,
  GEOCODING_URL: text(process.env.EXPO_PUBLIC_GEOCODING_URL),
  STATIC_MAPS_URL: text(process.env.EXPO_PUBLIC_STATIC_MAPS_URL),
  /** Tutorial videos and other large media. */
  MEDIA_URL: text(process.env.EXPO_PUBLIC_MEDIA_URL),
  /** What needs one of the following addresses shows only while it is set. */
  SUPPORT_EMAIL: text(process.env.EXPO_PUBLIC_SUPPORT_EMAIL),
  PRIVACY_URL: text(process.env.EXPO_PUBLIC_PRIVACY_URL),
  TERMS_URL: text(process.env.EXPO_PUBLIC_TERMS_URL),
  APP_STORE_URL: text(process.env.EXPO_PUBLIC_APP_STORE_URL),
  PLAY_STORE_URL: text(process.env.EXPO_PUBLIC_PLAY_STORE_URL),
  /** What the QR code of the download dialog leads to. */
  DOWNLOAD_URL: text(process.env.EXPO_PUBLIC_DOWNLOAD_URL),
  /** The page for new reviews, and the worth of the gift card for one, as it is shown: "20 USD". It takes both. */
  REVIEW_URL: text(process.env.EXPO_PUBLIC_REVIEW_URL),
  REVIEW_GIFT: text(process.env.EXPO_PUBLIC_REVIEW_GIFT),
  /** Hosts whose links open the app, separated by commas. */
  LINK_HOSTS: text(process.env.EXPO_PUBLIC_LINK_HOSTS).split(',').filter(Boolean),
  /** Ids of the accounts that may open the developer area, separated by commas. */
  DEVELOPER_IDS: text(process.env.EXPO_PUBLIC_DEVELOPER_IDS).split(',').filter(Boolean),
} as const;
