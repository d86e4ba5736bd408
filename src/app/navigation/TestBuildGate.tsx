import { type ReactNode, Suspense } from 'react';
import { StyleSheet, View } from 'react-native';
import { lazyView } from '@/components/hosts/lazyView';
import { pageInView } from '@/components/scrolling/pager';
import { AppTheme, colors } from '@/components/theme';
import { settings } from '@/settings';
import { useAppSelector } from '@/store/hooks';

const DevScreenLock = lazyView(() => import('@/features/developer/lock/DevScreenLock'), 'DevScreenLock');

/** Covers the screens of a test build until it is unlocked: also while the lock is fetched, and for the keyboard. */
export function TestBuildGate({ children }: { children: ReactNode }) {
  const isLocked = useAppSelector((state) => !state.app.devVerified);
  if (!settings.TEST_APP) return children;
  return (
    <>
      <View {...pageInView(!isLocked)} style={AppTheme.flex}>
        {children}
      </View>
      {isLocked && (
        <View style={styles.cover}>
          <Suspense>
            <DevScreenLock />
          </Suspense>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({ cover: { ...StyleSheet.absoluteFill, backgroundColor: colors.secondary } });
