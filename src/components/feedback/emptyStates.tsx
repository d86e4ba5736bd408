import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { Icon, SvgIds, type SvgId } from '../icons/Icon';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';
import { withNetworkStatus } from '../hooks/withNetworkStatus';

interface EmptyProps {
  title?: string;
  /** Replaced while the device is offline. */
  svgId?: SvgId;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
  imageStyle?: StyleProp<ViewStyle>;
}

interface Bound {
  online: boolean;
  t: BoundLookup<'common'>;
}

/** What an empty state says: offline nobody knows whether it is empty. */
const said = ({ online, t, title, svgId }: EmptyProps & Bound) =>
  online ? { title, svgId } : { title: t('no_internet_connection'), svgId: svgId && SvgIds.wifiOffline };

interface EmptyTextProps extends EmptyProps {
  textStyle?: StyleProp<TextStyle>;
}

/** The message of an empty list. */
export const EmptyText = withNetworkStatus(
  withNamespaces('common')((props: EmptyTextProps & Bound) => {
    const { title, svgId } = said(props);
    return (
      <View style={[styles.text, props.style, styles.wide]}>
        {svgId && (
          <Icon
            svgId={svgId}
            size={props.iconSize ?? 35}
            tint={colors.empty}
            containerStyle={[styles.icon, props.imageStyle]}
          />
        )}
        <Text style={[AppTheme.textMedium, styles.message, props.textStyle]}>{title}</Text>
      </View>
    );
  }),
);

interface EmptyTextPlaceholderProps extends EmptyProps {
  description?: string;
  /** Under the texts, usually a button; also while offline. */
  bottomContent?: ReactNode;
}

/** An empty state with an illustration. */
export const EmptyTextPlaceholder = withNetworkStatus(
  withNamespaces('common')((props: EmptyTextPlaceholderProps & Bound) => {
    const { title, svgId } = said(props);
    const { online, description, bottomContent } = props;
    return (
      <View style={[styles.placeholder, props.style]}>
        {svgId && <Icon svgId={svgId} size={props.iconSize} tint={colors.empty} style={props.imageStyle} />}
        <View style={styles.texts}>
          <Text style={[AppTheme.titleExtraLarge, styles.dark]}>{title}</Text>
          {online && !!description && <Text style={[AppTheme.textMedium, styles.dark]}>{description}</Text>}
        </View>
        {bottomContent}
      </View>
    );
  }),
);

interface EmptyTextInlineProps {
  icon?: SvgId;
  title?: string;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
  iconStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** One line for an empty card. */
export const EmptyTextInline = ({ icon, title, iconSize = 25, style, iconStyle, textStyle }: EmptyTextInlineProps) => (
  <View style={[AppTheme.row, style]}>
    {icon && <Icon svgId={icon} size={iconSize} tint={colors.empty} containerStyle={[styles.inlineIcon, iconStyle]} />}
    <Text style={[AppTheme.textMeta, styles.inlineText, textStyle]}>{title}</Text>
  </View>
);

/** The same for records that the device does not keep. */
export const LoadedEmptyTextInline = withNetworkStatus(
  withNamespaces('common')(({ icon, ...props }: EmptyTextInlineProps & Bound) => {
    const { title, svgId } = said({ ...props, svgId: icon });
    return <EmptyTextInline {...props} icon={svgId} title={title} />;
  }),
);

const styles = StyleSheet.create({
  text: { alignItems: 'center', paddingVertical: 2 * spacing('lg') },
  // Also under a style that centres the spinner before it: the message takes its share of this width.
  wide: { alignSelf: 'stretch' },
  icon: { marginBottom: 10 },
  message: { maxWidth: '70%', color: colors.empty, textAlign: 'center' },
  placeholder: { alignItems: 'center', gap: spacing('lg') },
  texts: { alignItems: 'center', gap: spacing('sm') },
  dark: { color: colors.textDark, textAlign: 'center' },
  inlineIcon: { marginEnd: spacing('sm') },
  inlineText: { flexShrink: 1 },
});
