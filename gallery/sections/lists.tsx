import { useEffect } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import { RefreshIndicator } from '@/components/scrolling/RefreshIndicator';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarColors, colors, spacing } from '@/components/theme';
import { Row, State } from '../Row';

const people = [
  'Amara Okafor',
  'Ben Hartley',
  'Daniel Cho',
  'Ella Byrne',
  'Grace Whitfield',
  'Mai Tran',
  'Tomás Reyes',
];
const rows = Array.from({ length: 2000 }, (_, index) => ({
  id: `${index}`,
  name: people[index % people.length] ?? '',
}));

export default function Lists() {
  return (
    <>
      <Row title="AnimatedFlatList, 2,000 rows">
        <LongList />
      </Row>
      <Row title="RefreshIndicator">
        {[30, 60, 100, 140].map((pan) => (
          <State key={pan} name={`pulled by ${pan}`} width={160}>
            <Band pan={pan} />
          </State>
        ))}
        <State name="refreshing" width={160}>
          <Band pan={80} refreshing />
        </State>
      </Row>
    </>
  );
}

function LongList() {
  const scrollY = useSharedValue(0);
  const progress = useAnimatedStyle(() => ({ width: `${Math.min(100, scrollY.get() / 2000)}%` }));
  return (
    <View style={{ width: 390, maxWidth: '100%', height: 480, backgroundColor: colors.bg }}>
      <Animated.View style={[{ height: 4, backgroundColor: colors.highlight }, progress]} />
      <AnimatedFlatList
        testID="long-list"
        data={rows}
        scrollY={scrollY}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => <Entry name={item.name} index={index} />}
      />
    </View>
  );
}

/** About as much as a row of the planner holds. */
function Entry({ name, index }: { name: string; index: number }) {
  const color = avatarColors[index % avatarColors.length];
  return (
    <View
      style={[
        AppTheme.borderLightBottom,
        { padding: spacing('lg'), gap: spacing('sm'), backgroundColor: colors.white },
      ]}
    >
      <View style={AppTheme.rowBetween}>
        <Text style={AppTheme.subtitleMedium}>{name}</Text>
        <Text style={AppTheme.titleJumbo}>{`${index % 9}h ${index % 60}m`}</Text>
      </View>
      <View style={{ height: 4, borderRadius: 2, backgroundColor: color }} />
      <View style={[AppTheme.row, { gap: spacing('sm') }]}>
        <ButtonSmall label="Notes" svgId={SvgIds.note} iconColor={color} lightStyle onPress={() => {}} />
        <ButtonSmall label="Tasks" svgId={SvgIds.task} iconColor={color} lightStyle onPress={() => {}} />
      </View>
    </View>
  );
}

function Band({ pan, refreshing = false }: { pan: number; refreshing?: boolean }) {
  const distance = useSharedValue(pan);
  const isRefreshing = useSharedValue(0);
  useEffect(() => isRefreshing.set(refreshing ? 1 : 0), [isRefreshing, refreshing]);
  return (
    <View style={{ height: 150, backgroundColor: colors.bg }}>
      <RefreshIndicator pan={distance} isRefreshing={isRefreshing} refreshing={refreshing} />
    </View>
  );
}
