import { TabNavigator } from '@/app/tabs/TabNavigator';
import { tabScreens } from './tabScreens';

/** The tabs of a company's member. */
export const Dashboard = () => <TabNavigator screens={tabScreens} />;
