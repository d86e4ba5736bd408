import { NavigationContainer, NavigationIndependentTree } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ComponentType, useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { AboutScreen } from '@/app/settings/AboutScreen';
import { MoreScreen } from '@/app/settings/MoreScreen';
import { SettingsScreen } from '@/app/settings/SettingsScreen';
import { SupportScreen } from '@/app/settings/SupportScreen';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { SvgIds } from '@/components/icons/Icon';
import { ListHeader } from '@/components/settings/ListHeader';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { Switch } from '@/components/settings/Switch';
import { AppTheme, colors } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { Row, State } from '../Row';

const press = () => {};
const store = createStore(seenBy('ann', { name: 'Larkfield Interiors', version: '4', locationEnabled: true }));
const screens = { SettingsScreen, MoreScreen, SupportScreen, AboutScreen };

export default function Settings() {
  const [active, setActive] = useState(true);
  const toggle = () => setActive(!active);
  return (
    <>
      <Row title="Switch">
        <Switch accessibilityLabel="Breaks" active={active} onSwitch={toggle} />
        <Switch accessibilityLabel="Breaks" active={!active} onSwitch={toggle} />
        <Switch accessibilityLabel="Breaks" active={active} onSwitch={toggle} size={18} activeColor={colors.green} />
      </Row>
      <Row title="Rows" background={colors.bg}>
        <View style={styles.rows}>
          <ListHeader title="ListHeader" />
          <SettingsItem title="SettingsItem" icon={SvgIds.notifications} infoNumber={3} onPress={press} />
          <SettingsItem title="Without an icon" titleColor={colors.red} onPress={press} />
          <SettingsSwitchItem title="SettingsSwitchItem" icon={SvgIds.location} active={active} onPress={toggle} />
          <SettingsSwitchItem
            title="With a description"
            description="Says in a few words what changes for the crew."
            active={!active}
            onPress={toggle}
            lastItem
          />
        </View>
      </Row>
      {Object.entries(screens).map(([name, Content]) => (
        <Row key={name} title={name}>
          <Frame Content={Content} />
        </Row>
      ))}
    </>
  );
}

const Stack = createNativeStackNavigator();

function Frame({ Content }: { Content: ComponentType }) {
  const { webLayout } = useDimensions();
  return (
    <State name="as an admin" width={webLayout ? 1080 : 358}>
      <View style={styles.screen}>
        <Provider store={store}>
          <AlertProvider>
            <NavigationIndependentTree>
              <NavigationContainer documentTitle={{ enabled: false }}>
                <Stack.Navigator screenOptions={{ headerShown: false }}>
                  <Stack.Screen name="settings" component={Content} />
                </Stack.Navigator>
              </NavigationContainer>
            </NavigationIndependentTree>
          </AlertProvider>
        </Provider>
      </View>
    </State>
  );
}

const styles = {
  rows: { width: 358, maxWidth: '100%' },
  screen: { ...AppTheme.borderLight, height: 780, overflow: 'hidden' },
} as const;
