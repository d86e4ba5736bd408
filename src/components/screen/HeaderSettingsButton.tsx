import { Icon, SvgIds } from '../icons/Icon';
import { colors, iconSize } from '../theme';

/** The cogwheel at the end of a screen's header. */
export const HeaderSettingsButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Icon
    withHitSlop
    svgId={SvgIds.settings}
    size={iconSize('md')}
    tint={colors.white}
    accessibilityLabel={label}
    onPress={onPress}
  />
);
