import type { LinkingOptions } from '@react-navigation/native';
import { Platform } from 'react-native';
import type { Routes } from '@/services/navigation/routes';
import { createAddresses } from './addresses';
import { stackScreens } from './screens';
import { tabScreens } from './tabScreens';

const addresses = createAddresses([...Object.keys(stackScreens), ...Object.keys(tabScreens)]);

/** In the browser the address follows the screen in front, and opens it again. Phones get their links elsewhere. */
export const linking: LinkingOptions<Routes> = {
  enabled: Platform.OS === 'web',
  prefixes: [],
  getStateFromPath: addresses.read,
  getPathFromState: (state) => addresses.write(state) ?? window.location.pathname + window.location.search,
};
