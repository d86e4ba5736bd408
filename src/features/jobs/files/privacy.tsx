/*
 * Shows a privacy level as a button and offers the two levels for choosing. Both components take
 * their icon from `getPrivacyIcon` and their words from the same translations, so a level looks
 * alike in either place. Neither keeps a choice itself: they report presses and show what their
 * props say.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton } from '@/components/buttons/IconButton';
import { type SvgId, SvgIds } from '@/components/icons/Icon';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { iconSize } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { PrivacyLevels } from '@/domain/constants';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAdmin } from '@/store/selectors/company';

/**
 * Everything but ADMIN gets the public icon, also undefined, which agrees with the default of
 * `PrivacyButton`.
 */
export const getPrivacyIcon = (privacy?: PrivacyLevels): SvgId =>
  privacy === PrivacyLevels.ADMIN ? SvgIds.lock : SvgIds.public;

interface PrivacyButtonProps {
  privacy?: PrivacyLevels;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Shows admins who may see something; others see nothing of it. */
export function PrivacyButton({ privacy = PrivacyLevels.PUBLIC, onPress, style }: PrivacyButtonProps) {
  const { width } = useDimensions();
  if (!useAppSelector(isAdmin)) return null;
  const [icon, label] = [getPrivacyIcon(privacy), t(`privacy:${privacy}`)];
  // At a width of 550 the icon stands alone, from 551 on the label is beside it. Without a visible
  // label the level moves into the accessibility label.
  return width > MAX_WIDTH_WITHOUT_LABEL ? (
    <ButtonSmall lightStyle svgId={icon} label={label} onPress={onPress} style={style} />
  ) : (
    <IconButton
      lightStyle
      icon={icon}
      size={iconSize('sm')}
      accessibilityLabel={`${t('common:privacy')}, ${label}`}
      onPress={onPress}
      style={[styles.borderless, style]}
    />
  );
}

interface PrivacyOptionsProps {
  visible: boolean;
  onRequestClose: () => void;
  description: string;
  selectedPrivacy?: PrivacyLevels;
  /** The value that is being saved. */
  pendingPrivacy?: PrivacyLevels | null;
  onSelect: (privacy: PrivacyLevels) => void;
  closeOnSelect?: boolean;
}

export function PrivacyOptions(props: PrivacyOptionsProps) {
  const { selectedPrivacy, pendingPrivacy, onSelect, closeOnSelect = false, ...modal } = props;
  // While ADMIN is being saved over PUBLIC, ADMIN is both selected and loading. Once
  // `pendingPrivacy` is empty again, the mark follows `selectedPrivacy`, so a failed save falls
  // back to PUBLIC.
  const options = [PrivacyLevels.PUBLIC, PrivacyLevels.ADMIN].map((value) => ({
    value,
    text: t(`privacy:${value}`),
    icon: getPrivacyIcon(value),
    selected: value === (pendingPrivacy ?? selectedPrivacy),
    loading: value === pendingPrivacy,
    onPress: () => onSelect(value),
  }));
  return <OptionsModal {...modal} title={t('common:privacy')} options={options} closeOnPress={closeOnSelect} />;
}

const MAX_WIDTH_WITHOUT_LABEL = 550;

const styles = StyleSheet.create({ borderless: { borderWidth: 0 } });
