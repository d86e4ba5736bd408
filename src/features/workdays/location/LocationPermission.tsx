import { useEffect, useState } from 'react';
import { Linking, Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SearchingPin } from '@/components/animations/SearchingPin';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { Text } from '@/components/text/Text';
import { AppTheme, DEVICE_WIDTH, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { hasLocationServices, isPositionAvailable } from '@/services/device/location';
import { onReturn } from '@/services/device/onReturn';
import { askForLocation, checkLocationPermission } from '@/services/device/permissions';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { isApproximate, updateLocationPermissionStatus } from './permissionStatus';

/** Stands in for the editor until the position may be read. */
export function LocationPermission() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { bottom } = useSafeAreaInsets();
  const needsPrecise = useAppSelector((state) => isApproximate(state.permissions.locationStatus));
  const [asking, setAsking] = useState(false);

  const offerSettings = (title: string, message: string) => {
    const buttons = [
      { text: t('common:settings'), onPress: () => void Linking.openSettings() },
      { text: t('common:cancel') },
    ];
    alert(title, message, Platform.OS === 'web' ? undefined : buttons);
  };

  // The permission may have been given in the system's settings.
  useEffect(
    () =>
      onReturn(() => {
        checkLocationPermission().then(
          (status) => dispatch(updateLocationPermissionStatus(status)),
          () => {},
        );
      }),
    [dispatch],
  );

  const ask = async () => {
    setAsking(true);
    const status = await askForLocation().catch(() => undefined);
    const hasServices = status?.granted || (await hasLocationServices().catch(() => false));
    setAsking(false);
    if (status?.granted) {
      dispatch(updateLocationPermissionStatus(status));
      // Android soon stops asking: then only its settings help.
      if (isApproximate(status)) offerSettings(t('common:gps_clock_in'), t('work_day:gps_clock_in_precise_message'));
    } else if (hasServices)
      offerSettings(t('location:permission_denied_title'), t('location:permission_denied_message'));
    else alert(t('location:service_disabled_title'), t('location:service_disabled_message'));
  };

  const message = needsPrecise ? 'work_day:gps_clock_in_precise_message' : 'work_day:gps_clock_in_message';
  const isAvailable = isPositionAvailable();
  return (
    <View style={[styles.panel, { paddingBottom: bottom + spacing('lg') }]}>
      <SearchingPin style={styles.animation} />
      <Text style={[AppTheme.titleJumbo, AppTheme.centerText]}>{t('common:gps_clock_in')}</Text>
      <Text style={[AppTheme.textMedium, styles.message]}>
        {t(isAvailable ? message : 'location:insecure_message')}
      </Text>
      {isAvailable && <AppButton highlighted title={t('common:enable_location')} loading={asking} onPress={ask} />}
    </View>
  );
}

const SIDE = Math.min(200, DEVICE_WIDTH / 2);

const styles = StyleSheet.create({
  panel: { ...AppTheme.alignCenter, flexGrow: 1, padding: spacing('lg') },
  animation: { width: SIDE, height: SIDE, marginBottom: spacing('xl') },
  message: { marginTop: spacing('sm'), marginBottom: 2 * spacing('xl'), textAlign: 'center' },
});
