import { CommonActions } from '@react-navigation/native';
import { isTabRoute } from './routes';

/** Goes to a screen that is open already instead of laying a second one on top. Tabs are found behind the dashboard. */
export const openRoute = (name: string, params?: object) =>
  isTabRoute(name)
    ? CommonActions.navigate('dashboard', { screen: name, params }, { pop: true })
    : CommonActions.navigate(name, params, { pop: true });
