import { NavigationContext } from '@react-navigation/native';
import { use, useMemo } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeaderLayout, type AppHeaderLayoutProps } from './AppHeaderLayout';
import { HeaderBackButton } from './HeaderBackButton';
import { useIsTabRoute } from './useIsTabRoute';

/** The header of a screen, with a back button where there is a screen to go back to. */
export function AppHeader({ headerLeft, headerTint, ...layout }: Omit<AppHeaderLayoutProps, 'insets'>) {
  const insets = useSafeAreaInsets();
  const navigation = use(NavigationContext);
  const isTab = useIsTabRoute();
  const left = useMemo(() => {
    if (headerLeft) return headerLeft;
    if (isTab || !navigation?.canGoBack()) return undefined;
    return <HeaderBackButton headerColor={headerTint} onPress={() => navigation.goBack()} />;
  }, [headerLeft, headerTint, navigation, isTab]);
  return <AppHeaderLayout {...layout} headerLeft={left} headerTint={headerTint} insets={insets} />;
}
