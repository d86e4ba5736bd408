import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { ActionButton } from '@/components/screen/ActionButton';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { ActionOptionsButton } from '@/components/screen/ActionOptionsButton';
import { HeaderSettingsButton } from '@/components/screen/HeaderSettingsButton';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { AppHeaderLayout } from '@/components/screen/AppHeaderLayout';
import { HeaderBackButton } from '@/components/screen/HeaderBackButton';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { Row, State } from '../Row';

const press = () => {};
const back = <HeaderBackButton onPress={press} />;
const action = <HeaderSettingsButton label="Settings" onPress={press} />;
const insets = { top: 47, bottom: 34, left: 0, right: 0 };
const options = [
  { value: 'clock-in', text: 'Clock In', icon: SvgIds.clock },
  { value: 'work-day', text: 'Add Work Day', icon: SvgIds.timesheet },
  { value: 'schedule', text: 'Add Schedule', icon: SvgIds.schedules },
];
const rows = Array.from({ length: 60 }, (_, index) => `Row ${index + 1}`);

export default function Headers() {
  return (
    <>
      <Row title="AppHeaderLayout">
        <Screen name="title">
          <AppHeaderLayout title="Employees" insets={insets} headerRight={action} />
        </Screen>
        <Screen name="with a way back">
          <AppHeaderLayout title="Work Day Tasks" headerLeft={back} headerRight={action} />
        </Screen>
        <Screen name="long title">
          <AppHeaderLayout title="Arbeitszeitnachweise herunterladen" headerLeft={back} headerRight={action} />
        </Screen>
        <Screen name="transparent" color={colors.highlight}>
          <AppHeaderLayout transparent headerLeft={back} title="Over a picture" />
        </Screen>
      </Row>
      <Row title="ActionButton">
        <State name="rest">
          <ActionButton onPress={press} />
        </State>
        <State name="loading">
          <ActionButton onPress={press} loading />
        </State>
        <State name="color">
          <ActionButton onPress={press} color={colors.red} svgId={SvgIds.stopclock} accessibilityLabel="Clock Out" />
        </State>
        <State name="title">
          <ActionButton onPress={press} title="New Invoice" />
        </State>
      </Row>
      <Row title="ActionButtonContainer">
        <Planner />
      </Row>
    </>
  );
}

const Screen = ({ name, color, children }: { name: string; color?: string; children: ReactNode }) => (
  <State name={name} width={358}>
    <View style={{ height: 120, backgroundColor: color ?? colors.bg }}>{children}</View>
  </State>
);

function Planner() {
  const scrollY = useSharedValue(0);
  const [chosen, setChosen] = useState('');
  return (
    <View style={{ width: 390, maxWidth: '100%', height: 420, backgroundColor: colors.bg, overflow: 'hidden' }}>
      <AnimatedFlatList
        data={rows}
        scrollY={scrollY}
        keyExtractor={(row) => row}
        renderItem={({ item }) => (
          <View style={AppTheme.listItem}>
            <Text>{`${item} ${chosen}`}</Text>
          </View>
        )}
      />
      <ActionButtonContainer scrollY={scrollY}>
        <ActionButton color={colors.red} svgId={SvgIds.stopclock} accessibilityLabel="Clock Out" onPress={press} />
        <ActionOptionsButton options={options} onOptionPress={setChosen} />
      </ActionButtonContainer>
    </View>
  );
}
