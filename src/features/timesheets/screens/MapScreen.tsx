import { type RouteProp, useRoute } from '@react-navigation/native';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Avatar } from '@/components/people/Avatar';
import { AppHeader } from '@/components/screen/AppHeader';
import { HeaderBackButton } from '@/components/screen/HeaderBackButton';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarColors, avatarSize, colors, getHeaderHeight, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { getUserColor } from '@/domain/company/colors';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';
import { coordsFromWorkDay, type WorkDayMapPoint } from '../map/mapPoints';
import { PointsList } from '../map/PointsList';
import { PointsSheet } from '../map/PointsSheet';
import { WorkMap } from '../map/WorkMap';
import { SHEET_SHARE } from '../map/workMapProps';

/** Where one work day was clocked. */
export function MapScreen() {
  const { employeeId, workDay } = useRoute<RouteProp<Routes, 'map'>>().params ?? {};
  const navigation = useAppNavigation();
  const { height } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const employee = useAppSelector((state) => getUser(state, { userId: employeeId }));
  const points = useMemo(() => (workDay ? coordsFromWorkDay(workDay) : []), [workDay]);
  const [selectedPoint, selectPoint] = useState<WorkDayMapPoint>();
  return (
    <View style={AppTheme.container}>
      <AppHeader transparent headerLeft={<HeaderBackButton onPress={navigation.goBack} style={styles.back} />} />
      <WorkMap
        points={points}
        selectedPoint={selectedPoint}
        strokeColor={getUserColor(null, employee, { avatarColors, highlight: colors.highlight })}
        topPadding={getHeaderHeight()}
        bottomPadding={SHEET_SHARE * height - bottom}
      />
      <PointsSheet selectedPoint={selectedPoint}>
        <View style={[styles.content, { paddingBottom: bottom + spacing('lg') }]}>
          <View style={styles.person}>
            <Avatar user={employee} size={avatarSize('sm')} />
            <Text role="heading" numberOfLines={1} style={[AppTheme.titleLarge, AppTheme.flex]}>
              {employee?.name || 'User'}
            </Text>
          </View>
          <PointsList points={points} selectedPoint={selectedPoint} selectPoint={selectPoint} />
        </View>
      </PointsSheet>
    </View>
  );
}

const styles = StyleSheet.create({
  // The map is light in places and dark in others.
  back: { marginStart: 0, backgroundColor: colors.header },
  content: { paddingHorizontal: spacing('sm') },
  person: { ...AppTheme.row, gap: spacing('sm'), padding: spacing('sm') },
});
