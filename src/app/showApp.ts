export { registerRootComponent as showApp } from 'expo';
