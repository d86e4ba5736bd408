import { type ReactNode, type Ref, type RefObject, useImperativeHandle, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppCenterModal } from './AppCenterModal';
import { useDialogTitleId } from './dialogTitle';
import { useModalState } from '../hooks/hooks';
import { Icon, SvgIds } from '../icons/Icon';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

interface Help {
  title: string;
  message: string;
}

export interface HelpModalHandle {
  show: (title: string, message: string) => void;
  close: () => void;
}

/** One for a screen: every setting on it shows its help here. */
export function HelpModal({ ref }: { ref?: Ref<HelpModalHandle> }) {
  const [visible, toggle, setVisible] = useModalState();
  const [help, setHelp] = useState<Help>({ title: '', message: '' });
  const handle = useMemo<HelpModalHandle>(
    () => ({
      show: (title, message) => {
        setHelp({ title, message });
        setVisible(true);
      },
      close: () => setVisible(false),
    }),
    [setVisible],
  );
  useImperativeHandle(ref, () => handle, [handle]);
  return (
    <AppCenterModal visible={visible} onRequestClose={toggle(false)} onLeave={toggle(false)} tapToDismiss>
      <HelpText {...help} />
    </AppCenterModal>
  );
}

const HelpText = ({ title, message }: Help) => (
  <View style={styles.help}>
    <Text id={useDialogTitleId()} role="heading" style={AppTheme.titleMedium}>
      {title}
    </Text>
    <Text>{message}</Text>
  </View>
);

interface HelpWrapperProps extends Help {
  helpModalRef: RefObject<HelpModalHandle | null>;
  style?: StyleProp<ViewStyle>;
  /** The setting that is explained. */
  children: ReactNode;
}

/** Puts a help icon beside a setting. */
export function HelpWrapper({ title, message, helpModalRef, style, children }: HelpWrapperProps) {
  return (
    <View style={[AppTheme.row, style]}>
      <View style={AppTheme.flex}>{children}</View>
      <Icon
        svgId={SvgIds.info}
        tint={colors.empty}
        withHitSlop
        containerStyle={styles.icon}
        onPress={() => helpModalRef.current?.show(title, message)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  help: { gap: spacing('sm'), padding: spacing('xl') },
  icon: { marginStart: spacing('md') },
});
