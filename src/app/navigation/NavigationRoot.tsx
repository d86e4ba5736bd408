import { DefaultTheme, NavigationContainer, type Theme } from '@react-navigation/native';
import { hideAsync } from 'expo-splash-screen';
import { Suspense } from 'react';
import { signedIn } from '@/app/signedIn';
import { endDoubleTap } from '@/components/dialogs/doubleTaps';
import { DrawerContentContext, type DrawerContentProps } from '@/components/drawer/DrawerContent';
import { lazyView } from '@/components/hosts/lazyView';
import { colors } from '@/components/theme';
import { TabRoutesContext } from '@/components/screen/useIsTabRoute';
import { navigationRef, rootNavigation } from '@/services/navigation/navigationRef';
import { isTabRoute } from '@/services/navigation/routes';
import { AppNavigation } from './AppNavigation';
import { linking } from './linking';
import { TestBuildGate } from './TestBuildGate';

/** Every screen, and what the kit has to know of them. */
export const NavigationRoot = () => (
  <TabRoutesContext value={isTabRoute}>
    <DrawerContentContext value={LazyDrawerContent}>
      <NavigationContainer
        ref={navigationRef}
        theme={theme}
        linking={linking}
        documentTitle={documentTitle}
        onReady={hideSplash}
        onStateChange={noteScreen}
      >
        <TestBuildGate>
          <AppNavigation />
        </TestBuildGate>
      </NavigationContainer>
    </DrawerContentContext>
  </TabRoutesContext>
);

const Content = lazyView<'DrawerContent', DrawerContentProps>(signedIn, 'DrawerContent');

const LazyDrawerContent = (props: DrawerContentProps) => (
  <Suspense>
    <Content {...props} />
  </Suspense>
);

/** The first screen gets a moment to be drawn. */
const hideSplash = () => setTimeout(() => void hideAsync().catch(() => undefined), 10);

let screenInFront: string | undefined;

/** A screen that changes only its own params stays: there, each press of an arrow counts. */
function noteScreen() {
  const key = rootNavigation.getCurrentRoute()?.key;
  if (key !== screenInFront) endDoubleTap();
  screenInFront = key;
}

/** Before the first screen there is no title to show. */
const documentTitle = { formatter: (options?: { title?: string }) => options?.title ?? 'Ovanto' };

const theme: Theme = {
  ...DefaultTheme,
  colors: {
    primary: colors.highlight,
    background: colors.white,
    card: colors.white,
    text: colors.text,
    border: colors.borderLight,
    notification: colors.highlight,
  },
};
