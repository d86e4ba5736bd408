import { type ReactNode, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppHeader } from '../screen/AppHeader';
import { AppTheme, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import type { ModalHandle } from '../dialogs/useModalRef';
import { Drawer, type RenderDrawerContent } from './Drawer';
import { DrawerButton } from './DrawerButton';

interface ScreenProps {
  title?: string;
  /** Before the drawer's button. */
  renderHeaderRight?: () => ReactNode;
  /** In place of what every drawer shows. */
  DrawerContent?: RenderDrawerContent;
  /** Hides the drawer's button. */
  disableDrawer?: boolean;
  /** The content's. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A tab's screen: the header, the drawer and the content. */
export function Screen(props: ScreenProps) {
  const { title, renderHeaderRight, DrawerContent, disableDrawer = false, style, children } = props;
  const { webLayout } = useDimensions();
  const drawer = useRef<ModalHandle>(null);
  return (
    <Drawer ref={drawer} DrawerContent={DrawerContent}>
      <AppHeader
        title={title}
        headerRight={
          <View style={styles.right}>
            {renderHeaderRight?.()}
            {!disableDrawer && !webLayout && <DrawerButton onPress={() => drawer.current?.open()} />}
          </View>
        }
      />
      <View style={[AppTheme.flex, style]}>{children}</View>
    </Drawer>
  );
}

const styles = StyleSheet.create({
  right: { flexDirection: 'row', alignItems: 'center', gap: spacing('sm') },
});
