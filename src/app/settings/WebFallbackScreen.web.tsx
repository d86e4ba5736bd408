import { type RouteProp, useRoute } from '@react-navigation/native';
import { Linking, StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { capitalize } from '@/domain/utils/format';
import { constructWebUrl } from '@/domain/platform/links';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import type { Routes } from '@/services/navigation/routes';

/** Most pages refuse to be shown inside another one: they open beside the app. */
function WebPageLink({ t }: { t: BoundLookup<'common'> }) {
  const uri = useRoute<RouteProp<Routes, 'web-fallback'>>().params?.uri;
  if (!uri) return null;
  const address = constructWebUrl(uri);
  return (
    <View style={[AppTheme.container, AppTheme.alignCenter, styles.page]}>
      <Icon svgId={SvgIds.globe} size={iconSize('xxl')} tint={colors.highlight} />
      <Text selectable style={[AppTheme.textMedium, AppTheme.centerText]}>
        {address}
      </Text>
      <AppButton
        highlighted
        title={capitalize(t('view'))}
        onPress={() => void Linking.openURL(address)}
        style={styles.button}
      />
    </View>
  );
}

export const WebFallbackScreen = withNamespaces('common')(WebPageLink);

const styles = StyleSheet.create({
  page: { gap: spacing('xl'), padding: spacing('xl') },
  button: { maxWidth: 400 },
});
