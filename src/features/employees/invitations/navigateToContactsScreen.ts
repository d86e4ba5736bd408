import { rootNavigation } from '@/services/navigation/navigationRef';

/** Opens the invitation screen. `placement` tells the analytics from where. */
export const navigateToContactsScreen = (placement: string): void =>
  rootNavigation.navigate('link-employee', { placement });
