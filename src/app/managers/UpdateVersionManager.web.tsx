import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton } from '@/components/buttons/IconButton';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing, TAB_BAR_HEIGHT } from '@/components/theme';
import { Z_INDEX } from '@/domain/constants';
import { isOutdatedBuild } from '@/domain/platform/modules';
import { t } from '@/i18n';
import { restartApp } from '@/services/device/restart';
import { listenToConnection } from '@/services/firebase/database';
import { identity } from '@/services/reporting/identity';
import { persistor } from '@/store/store';

/**
 * Offers a page that stayed open over an update to load the new build, since the server may refuse what the old one
 * saves. An update restarts the server, so each new connection is the moment to ask. Whoever is typing goes on.
 */
export const UpdateVersionManager = () => {
  const [isOutdated, setOutdated] = useState(false);
  useEffect(
    () =>
      listenToConnection((isUp) => {
        // A server for development has no build to compare with.
        if (isUp) isOutdatedBuild(identity, window).then(setOutdated, () => {});
      }),
    [],
  );

  const reload = () => persistor.flush().finally(restartApp);
  return (
    <View aria-live="polite" pointerEvents="box-none" style={styles.place}>
      {isOutdated && (
        <View style={[AppTheme.shadowDark, AppTheme.row, styles.notice]}>
          <Text style={styles.text}>{t('common:new_version')}</Text>
          <ButtonSmall label={t('common:reload')} onPress={reload} />
          <IconButton lightStyle icon={SvgIds.close} onPress={() => setOutdated(false)} />
        </View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    // The tabs stay free.
    top: TAB_BAR_HEIGHT + spacing('sm'),
    start: spacing('sm'),
    end: spacing('sm'),
    alignItems: 'center',
    zIndex: Z_INDEX.webNotification,
  },
  notice: { gap: spacing('sm'), padding: spacing('sm'), borderRadius: 12, backgroundColor: colors.white },
  text: { flexShrink: 1 },
});
