/*
 * Shows a dialog at the bottom of the screen with a user's avatar, a message that ends in the
 * user's name, and a row of buttons. It changes nothing itself: each button runs the handler it
 * was given, and closing is left to the caller through onRequestClose.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { ActiveUser } from '@/domain/records/people';

interface ViewAsModalHeaderProps {
  /**
   * With null the header is left out, but the buttons still show.
   */
  user: ActiveUser | null;
  message: string;
}

interface ViewAsModalProps extends ViewAsModalHeaderProps {
  /**
   * The order matters: the first is drawn plain, as the way out, and those after it are
   * highlighted. The texts serve as React keys, so they must differ.
   */
  buttons?: readonly { text: string; onPress: () => void }[];
  visible: boolean;
  onRequestClose: () => void;
}

/** Asks before a developer changes as whom they see the app. */
export function ViewAsModal({ user, message, buttons = [], visible, onRequestClose }: ViewAsModalProps) {
  // The buttons' own padding already covers spacing('lg') of the bottom inset, so only the rest is
  // added as a margin. If that spacing were 16, an inset of 34 would add 18, and an inset of 0
  // would add nothing instead of going negative.
  const { bottom } = useSafeAreaInsets();
  return (
    <AppCenterModal
      tapToDismiss
      label={message}
      visible={visible}
      onRequestClose={onRequestClose}
      wrapperStyle={styles.wrapper}
      containerStyle={{ marginBottom: Math.max(bottom - spacing('lg'), 0) }}
    >
      <ViewAsModalHeader user={user} message={message} />
      <View style={styles.buttons}>
        {buttons.map(({ text, onPress }, index) => (
          <AppButton
            key={text}
            title={text}
            onPress={onPress}
            highlighted={index > 0}
            titleStyle={index === 0 && styles.plainTitle}
            style={AppTheme.flex}
          />
        ))}
      </View>
    </AppCenterModal>
  );
}

function ViewAsModalHeader({ user, message }: ViewAsModalHeaderProps) {
  if (!user) return null;
  // The email stands in only when the name is null or undefined; an empty name stays empty.
  const name = user.name ?? user.email ?? '';
  return (
    <View style={styles.header}>
      <Avatar explicitName={name} color={user.color ?? undefined} />
      <Text style={[AppTheme.textLarge, AppTheme.centerText]}>
        {message} <Text style={AppTheme.titleLarge}>{name}</Text>
      </Text>
    </View>
  );
}

/**
 * The wrapper pushes the dialog to the bottom. The buttons share the width equally, up to 500, and
 * stay centred on wider screens.
 */
const styles = StyleSheet.create({
  wrapper: { justifyContent: 'flex-end' },
  header: { alignItems: 'center', gap: spacing('md'), padding: spacing('xl'), paddingBottom: spacing('sm') },
  buttons: {
    flexDirection: 'row',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 500,
    gap: spacing('md'),
    padding: spacing('lg'),
  },
  plainTitle: { color: colors.highlight },
});
