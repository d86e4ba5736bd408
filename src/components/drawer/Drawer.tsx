import { NavigationRouteContext } from '@react-navigation/native';
import { type ReactNode, type Ref, use } from 'react';
import { type ColorValue, Platform, StyleSheet, View } from 'react-native';
import { useOnChange } from '../hooks/hooks';
import { AppTheme, colors, DRAWER_WIDTH } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { FloatingRoom } from '../screen/FloatingRoom';
import { type ModalHandle, useModalRef } from '../dialogs/useModalRef';
import { DrawerContent as DefaultContent } from './DrawerContent';
import { DrawerColumn } from './DrawerColumn';
import { SlidingDrawer } from './SlidingDrawer';
import { useOneHost } from './useOneHost';
import { withNavigationFocus } from './withNavigationFocus';

export type RenderDrawerContent = (drawer: { closeDrawer: () => void }) => ReactNode;

interface DrawerProps {
  drawerWidth?: number;
  /** In place of what every drawer shows. */
  DrawerContent?: RenderDrawerContent;
  drawerBackgroundColor?: ColorValue;
  /** The screen. */
  children?: ReactNode;
  ref?: Ref<ModalHandle>;
}

/** A screen with the side drawer: a fixed column in a wide window, else a panel that slides over the app. */
export const Drawer = withNavigationFocus<DrawerProps>((props) => {
  const { drawerWidth = DRAWER_WIDTH, DrawerContent, drawerBackgroundColor = colors.white, isFocused } = props;
  const { width: windowWidth, webLayout } = useDimensions();
  const { visible, close } = useModalRef(props.ref);
  useOnChange(windowWidth, close);
  useOnChange(isFocused, close);

  const route = use(NavigationRouteContext)?.name;
  const width = Math.min(drawerWidth, windowWidth * 0.8);
  const { slot, outlet } = useOneHost(
    DrawerContent ? DrawerContent({ closeDrawer: close }) : <DefaultContent onRequestClose={close} route={route} />,
  );
  return (
    <View style={styles.row}>
      {webLayout && (
        <DrawerColumn width={width} color={drawerBackgroundColor} style={styles.fixed}>
          {slot}
        </DrawerColumn>
      )}
      <View style={AppTheme.flex}>
        <FloatingRoom>{props.children}</FloatingRoom>
      </View>
      {!webLayout && (
        <SlidingDrawer visible={visible} onClose={close} drawerWidth={width} windowWidth={windowWidth}>
          <DrawerColumn width={width} color={drawerBackgroundColor} style={AppTheme.shadowDark}>
            {slot}
          </DrawerColumn>
        </SlidingDrawer>
      )}
      {outlet}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row' },
  // Its shadow falls on the screen.
  fixed: { zIndex: 1, ...(Platform.OS === 'android' ? AppTheme.borderLightRight : AppTheme.shadowLight) },
});
