import { memo, useCallback } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { selectDrawerTabs, selectWaiting } from '@/app/tabs/selectors';
import { AppLogoText } from '@/components/icons/brand';
import { SvgIds } from '@/components/icons/Icon';
import type { DrawerContentProps } from '@/components/drawer/DrawerContent';
import { DrawerItem } from '@/components/drawer/DrawerItem';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { AppTheme, colors, getHeaderHeight, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { capitalize } from '@/domain/utils/format';
import { offersDownload } from '@/features/onboarding';
import { DownloadAppButton, useRateApp } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { rootNavigation } from '@/services/navigation/navigationRef';
import type { TabRoute } from '@/services/navigation/routes';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors';
import { CompanyMenu } from './CompanyMenu';
import { DateRangeChoice } from './DateRangeChoice';
import { HelpItem } from './HelpItem';
import { ProfileItem } from './ProfileItem';
import { VerifyEmailItem } from './VerifyEmailItem';

/** The company, the choice of the date range, the screen's own entries and the tabs that are not on the bar. */
export function DrawerContent(props: DrawerContentProps) {
  const { onRequestClose, children, hideMonthOptions, disableIosHeader, hideDefaultItems, route } = props;
  const insets = useSafeAreaInsets();
  const { webLayout } = useDimensions();
  const isUnverified = useAppSelector((state) => getActiveUser(state).emailVerified === false);
  // The drawer renders with its screen, at every change of day; its entries rest.
  const exportParams = useUpdatedRef(props.exportParams);

  // On phones the drawer lies above the app, outside of the screen that it belongs to.
  const leaveFor = useCallback(
    (screen: TabRoute | 'email-verification') => {
      if (screen === 'export-timesheets') rootNavigation.navigate(screen, exportParams.current);
      else rootNavigation.navigate(screen);
      onRequestClose();
    },
    [exportParams, onRequestClose],
  );
  const hasHeader = Platform.OS === 'ios' && webLayout && !disableIosHeader;
  return (
    <>
      {hasHeader && (
        <View style={[styles.header, { paddingTop: insets.top }]}>
          <View style={styles.logo}>
            <AppLogoText height={20} />
          </View>
        </View>
      )}
      <ScrollView
        bounces={false}
        contentContainerStyle={{
          paddingTop: hasHeader ? 0 : insets.top,
          paddingBottom: insets.bottom + spacing('md'),
        }}
      >
        <CompanyMenu placement="drawer" onLeave={onRequestClose} />
        <ProfileItem onOpen={onRequestClose} />
        {isUnverified && <VerifyEmailItem onPress={() => leaveFor('email-verification')} />}
        {!hideMonthOptions && <DateRangeChoice onChosen={onRequestClose} />}
        <View style={styles.items}>
          {children}
          {!hideDefaultItems && (
            <>
              {children && <View style={styles.space} />}
              <TabItems route={route} onPress={leaveFor} />
              <View style={styles.space} />
              <RateItem onPress={onRequestClose} />
              <HelpItem featuredVideos={props.featuredVideos} onOpen={onRequestClose} />
            </>
          )}
        </View>
        {offersDownload() && <DownloadAppButton onPress={onRequestClose} style={styles.download} />}
      </ScrollView>
    </>
  );
}

const TabItems = memo(function TabItems({ route, onPress }: { route?: string; onPress: (route: TabRoute) => void }) {
  const tabs = useAppSelector(selectDrawerTabs);
  const waiting = useAppSelector(selectWaiting);
  return tabs.map((tab) => (
    <DrawerItem
      key={tab.key}
      icon={tab.icon}
      text={capitalize(t(tab.title))}
      selected={tab.route === route}
      infoNumber={waiting[tab.route]}
      onPress={() => onPress(tab.route)}
    />
  ));
});

function RateItem({ onPress }: { onPress: () => void }) {
  const rateApp = useRateApp();
  if (!rateApp) return null;
  const rate = () => {
    rateApp();
    onPress();
  };
  return <DrawerItem icon={SvgIds.star} text={t('setting:rate_app')} onPress={rate} />;
}

const styles = StyleSheet.create({
  header: { zIndex: 1, backgroundColor: colors.header, ...AppTheme.shadowBelow },
  logo: { height: getHeaderHeight(), alignItems: 'center', justifyContent: 'center' },
  items: { paddingVertical: spacing('sm'), ...AppTheme.borderLightTop },
  download: { marginTop: spacing('sm') },
  space: { height: spacing('md') },
});
