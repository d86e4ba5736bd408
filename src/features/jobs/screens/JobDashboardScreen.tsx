import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { AppButton } from '@/components/buttons/AppButton';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { Drawer } from '@/components/drawer/Drawer';
import { DrawerButton } from '@/components/drawer/DrawerButton';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useLastValue } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ImageModalProvider } from '@/components/media/ImageModalProvider';
import { useTimingTransition } from '@/components/motion/animations';
import { AppHeader } from '@/components/screen/AppHeader';
import { HeaderBackButton } from '@/components/screen/HeaderBackButton';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { JobPlannerDrawerContent } from '@/features/timesheets/views';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { leaveForJobs } from '@/services/navigation/leaving';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getJobs, isAdmin } from '@/store/selectors';
import { loadJob } from '../operations/readJobs';
import { JobDashboard } from './dashboard/JobDashboard';
import { UnsavedEditsContext, useAskToSave } from './dashboard/unsavedEdits';

/** How far the body scrolls before the header takes over the job's name. */
const TITLE_OFFSET = 20;

export function JobDashboardScreen() {
  const jobId = useRoute<RouteProp<Routes, 'job-details'>>().params?.jobId ?? '';
  return (
    <ImageModalProvider>
      <JobScreen key={jobId} jobId={jobId} />
    </ImageModalProvider>
  );
}

function JobScreen({ jobId }: { jobId: string }) {
  const navigation = useAppNavigation();
  const { webLayout } = useDimensions();
  const admin = useAppSelector(isAdmin);
  const { job, notFound } = useJob(jobId);
  const { unsavedEdits, leave, canGoBack } = useAskToSave();
  const drawer = useRef<ModalHandle>(null);

  const [isScrolled, setScrolled] = useState(false);
  const scrolled = useTimingTransition(isScrolled);
  const fading = useAnimatedStyle(() => ({ opacity: scrolled.get() }));
  const onScroll = useCallback(
    ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
      setScrolled(nativeEvent.contentOffset.y >= TITLE_OFFSET),
    [],
  );
  const title = job?.name;
  const viewFiles = useCallback(
    () => navigation.navigate('files', { parent: jobId, title }),
    [navigation, jobId, title],
  );

  return (
    <Drawer
      ref={drawer}
      DrawerContent={({ closeDrawer }) => (
        <JobPlannerDrawerContent
          hideDefaultItems
          hideMonthOptions
          disableIosHeader
          job={job}
          viewFiles={admin && job ? viewFiles : undefined}
          onRequestClose={closeDrawer}
        />
      )}
    >
      <AppHeader
        headerTitle={() => (
          <Animated.View aria-hidden style={fading}>
            <Text numberOfLines={1} style={AppTheme.textHeader}>
              {title}
            </Text>
          </Animated.View>
        )}
        headerLeft={canGoBack && <HeaderBackButton onPress={leave} />}
        headerRight={!webLayout && <DrawerButton onPress={() => drawer.current?.open()} />}
      />
      {job ? (
        <UnsavedEditsContext value={unsavedEdits}>
          <JobDashboard job={job} scrolled={scrolled} onScroll={onScroll} viewFiles={viewFiles} />
        </UnsavedEditsContext>
      ) : (
        <View style={[AppTheme.container, AppTheme.alignCenter, AppTheme.section]}>
          {notFound ? <JobNotFound onBack={navigation.goBack} /> : <Spinner size="large" />}
        </View>
      )}
    </Drawer>
  );
}

/** The job as it was seen last. Once it is deleted, the screen leaves for the jobs tab. */
function useJob(jobId: string) {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const stored = useAppSelector((state) => getJobs(state)[jobId]);
  const job = useLastValue(stored);
  const [notFound, setNotFound] = useState(!jobId);

  const isMissing = !job;
  useEffect(() => {
    if (!jobId || !isMissing) return;
    dispatch(loadJob(jobId)).then(
      (loaded) => setNotFound(!loaded),
      () => setNotFound(true),
    );
  }, [dispatch, jobId, isMissing]);

  // A screen that lies over this one may hold a form: it is not taken away.
  const mustLeave = !!job && !stored && isFocused;
  useEffect(() => {
    if (mustLeave) leaveForJobs(navigation);
  }, [mustLeave, navigation]);

  return { job, notFound };
}

const JobNotFound = ({ onBack }: { onBack: () => void }) => (
  <View style={styles.notFound}>
    <EmptyText svgId={SvgIds.job} iconSize={70} title={t('job:not_found_message')} />
    <AppButton highlighted title="Go Back" onPress={onBack} />
  </View>
);

const styles = StyleSheet.create({
  notFound: { width: '100%', maxWidth: 400, gap: spacing('xl') },
});
