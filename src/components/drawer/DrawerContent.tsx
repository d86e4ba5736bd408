import { createContext, type ReactNode, use } from 'react';
import type { TutorialVideoIds } from '@/domain/constants';
import type { TabRoutes } from '@/services/navigation/routes';

export interface DrawerContentProps {
  /** Closes the drawer. */
  onRequestClose: () => void;
  /** The screen's own entries, above those of the tabs. */
  children?: ReactNode;
  /** Leaves out the choice between pay periods and months. */
  hideMonthOptions?: boolean;
  /** Leaves out the strip with the wordmark on wide tablets. */
  disableIosHeader?: boolean;
  /** Leaves out the tabs and all below them. */
  hideDefaultItems?: boolean;
  /** The help videos that are listed first. */
  featuredVideos?: readonly TutorialVideoIds[];
  /** The tab that is marked as the current one. */
  route?: string;
  /** What the export opens with from here. */
  exportParams?: TabRoutes['export-timesheets'];
}

/** Draws the content. The app gives it: it knows the tabs and all screens. */
export const DrawerContentContext = createContext((_props: DrawerContentProps): ReactNode => null);

/** What every drawer shows, for screens that add entries of their own. */
export const DrawerContent = (props: DrawerContentProps) => use(DrawerContentContext)(props);
