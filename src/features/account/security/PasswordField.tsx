import { StyleSheet } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ModalTextInput, type ModalTextInputProps } from '@/components/inputs/ModalTextInput';
import { colors, spacing } from '@/components/theme';
import { t } from '@/i18n';

export interface PasswordFieldProps extends ModalTextInputProps {
  hidden: boolean;
  /** Puts the eye at the field's end. */
  onToggleHidden?: () => void;
}

export const PasswordField = ({ hidden, onToggleHidden, ...props }: PasswordFieldProps) => (
  <ModalTextInput
    disableDone
    svgId={SvgIds.lock}
    secureTextEntry={hidden}
    autoCapitalize="none"
    autoCorrect={false}
    blurOnSubmit={false}
    RightComponent={
      onToggleHidden && (
        <Icon
          svgId={hidden ? SvgIds.hidePassword : SvgIds.showPassword}
          size={25}
          tint={colors.empty}
          withHitSlop
          accessibilityLabel={t(hidden ? 'common:show_password' : 'common:hide_password')}
          onPress={onToggleHidden}
          containerStyle={styles.eye}
        />
      )
    }
    {...props}
  />
);

const styles = StyleSheet.create({ eye: { marginStart: spacing('sm') } });
