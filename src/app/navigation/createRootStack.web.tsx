import {
  createNavigatorFactory,
  NavigationProvider,
  type ParamListBase,
  type StackActionHelpers,
  type StackNavigationState,
  type StackRouterOptions,
  useNavigationBuilder,
} from '@react-navigation/native';
import type {
  createNativeStackNavigator,
  NativeStackNavigationEventMap,
  NativeStackNavigationOptions,
  NativeStackNavigationProp,
  NativeStackNavigatorProps,
} from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme';
import { Page } from './Page';
import { BrowserStackRouter } from './pageSteps';

/** The same stack as on phones. Browsers move no screens, so the library's views would only weigh on the first page. */
export const createRootStack: typeof createNativeStackNavigator = (config) => createNavigatorFactory(RootStack)(config);

function RootStack(props: NativeStackNavigatorProps) {
  const { state, descriptors, render } = useNavigationBuilder<
    StackNavigationState<ParamListBase>,
    StackRouterOptions,
    StackActionHelpers<ParamListBase>,
    NativeStackNavigationOptions,
    NativeStackNavigationEventMap
  >(BrowserStackRouter, props);
  return render(
    <View style={styles.fill}>
      {state.routes.map((route, index) => {
        const descriptor = descriptors[route.key];
        if (!descriptor) return null;
        const { options, render: renderScreen } = descriptor;
        const navigation = descriptor.navigation as NativeStackNavigationProp<ParamListBase>;
        const back = index > 0 ? { title: undefined, href: undefined } : undefined;
        const isInFront = index === state.index;
        const screen = <View style={styles.fill}>{renderScreen()}</View>;
        return (
          // Screens beneath keep their state, out of sight and of reach.
          <View key={route.key} style={[styles.page, !isInFront && styles.hidden]}>
            {/* Each of the dashboard's tabs is a page of its own. */}
            {route.name === 'dashboard' ? (
              screen
            ) : (
              <Page isInFront={isInFront}>
                {options.headerShown !== false && (
                  <NavigationProvider route={route} navigation={navigation}>
                    {options.header?.({ back, options, route, navigation })}
                  </NavigationProvider>
                )}
                {screen}
              </Page>
            )}
          </View>
        );
      })}
    </View>,
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { ...StyleSheet.absoluteFill, backgroundColor: colors.white },
  hidden: { display: 'none' },
});
