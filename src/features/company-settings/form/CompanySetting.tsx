import { type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { SettingsHost } from './contract';

interface CompanySettingProps {
  title: string;
  message: string;
  active?: boolean;
  onToggle: () => void;
  /** Drawn under the checkbox, in the same box. */
  renderExtraSetting?: () => ReactNode;
}

/** A setting that is on or off. */
export const CompanySetting = ({ title, message, active, onToggle, renderExtraSetting }: CompanySettingProps) => (
  <SettingBlock title={title}>
    <SettingBox>
      <SettingCheckbox label={message} active={active} onPress={onToggle} />
      {renderExtraSetting?.()}
    </SettingBox>
  </SettingBlock>
);

interface InputHeaderProps {
  title: string;
  capitalized?: boolean;
}

export const SettingBlock = ({ children, ...header }: InputHeaderProps & { children: ReactNode }) => (
  <View role="group" accessibilityLabel={header.title} style={styles.block}>
    <InputHeader {...header} />
    {children}
  </View>
);

export function SettingBox({ children }: { children: ReactNode }) {
  const { inSheet } = use(SettingsHost);
  return <View style={[AppTheme.card, styles.box, inSheet && AppTheme.borderLight]}>{children}</View>;
}

interface SettingCheckboxProps {
  label: string;
  description?: string;
  active?: boolean;
  onPress: () => void;
}

/** Its ring stays at the first line of a long text. */
export const SettingCheckbox = ({ label, description, ...box }: SettingCheckboxProps) => (
  <CheckboxLabel
    {...box}
    style={styles.checkbox}
    TextComponent={
      <>
        <Text style={[description ? AppTheme.subtitle : AppTheme.text, styles.firstLine]}>{label}</Text>
        {!!description && <Text style={AppTheme.textSmallMeta}>{description}</Text>}
      </>
    }
  />
);

function InputHeader({ title, capitalized }: InputHeaderProps) {
  const { inSheet } = use(SettingsHost);
  return (
    <Text
      role="heading"
      aria-level={2}
      style={[inSheet ? AppTheme.settingTitle : AppTheme.subtitleMediumWhite, capitalized && styles.capitalized]}
    >
      {title}
    </Text>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing('sm') },
  box: { padding: spacing('lg'), gap: spacing('lg') },
  capitalized: { textTransform: 'capitalize' },
  checkbox: { alignItems: 'flex-start' },
  firstLine: { marginTop: spacing('xxs') },
});
