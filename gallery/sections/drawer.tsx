/*
 * Shows the parts of the drawer one by one and then the whole of it around a screen, fed by a
 * store with an invented user and company. The store is built as the module loads, from the
 * reducer's defaults with the two records laid over them, and Provider shares it with all the
 * rows. The last row adds a navigator and passes DrawerContent down to the screen through a
 * context.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { DrawerContent } from '@/app/drawer/DrawerContent';
import { VerifyEmailItem } from '@/app/drawer/VerifyEmailItem';
import { CompanyBadge } from '@/components/company/CompanyBadge';
import { CompanyLogo } from '@/components/company/CompanyLogo';
import { CompanyBadgeListHeader } from '@/components/drawer/CompanyBadgeListHeader';
import { DrawerButton } from '@/components/drawer/DrawerButton';
import { DrawerContentContext } from '@/components/drawer/DrawerContent';
import { DrawerItem } from '@/components/drawer/DrawerItem';
import { InfoNumber } from '@/components/feedback/InfoNumber';
import { Screen } from '@/components/drawer/Screen';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { colors, spacing } from '@/components/theme';
import { NO_COMPANY } from '@/domain/records/company';
import { createStore } from '@/store/createStore';
import rootReducer from '@/store/rootReducer';
import { Row, State } from '../Row';

const press = () => {};
/**
 * The encoding is needed for the # in the colours: left as it is, it would start the URL's
 * fragment and cut the drawing off there.
 */
const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><path fill="#F3C765" d="M0 0h40v40H0z"/><path fill="#10262E" d="M9 8h8v24H9z"/><path fill="#B8502A" d="M17 32a14 14 0 0 1 14-14v14z"/></svg>',
)}`;
/**
 * NO_COMPANY supplies the fields not named here. The owner is the id of the user in the store
 * below, so the two have to change together.
 */
const company = { ...NO_COMPANY, pin: 'nora', owner: 'nora', name: 'Larkfield Interiors', logo: picture, version: '4' };
/**
 * An undefined state makes the reducer start from its defaults.
 */
const initial = rootReducer(undefined, { type: 'SET_DEFAULT_TABS' });
/**
 * The inner spreads replace just the data of each slice and keep its other fields. The address is
 * left unverified, the case that VerifyEmailItem is about.
 */
const store = createStore({
  ...initial,
  activeUser: {
    ...initial.activeUser,
    data: { id: 'nora', name: 'Nora', email: 'nora@home.test', emailVerified: false },
  },
  company: { ...initial.company, data: company },
});

/**
 * The third logo is given picture data that cannot be decoded, so it fails without any request to
 * a server, and has a name to go with it. The long company name is held to 260 to show how the
 * badge copes.
 */
export default function Drawer() {
  return (
    <Provider store={store}>
      <Row title="CompanyLogo">
        <CompanyLogo companyLogo={picture} size={100} />
        <CompanyLogo companyName="alder Pharmacy" />
        <State name="picture cannot be loaded">
          <CompanyLogo companyLogo="data:image/png;base64," companyName="Alder Pharmacy" />
        </State>
      </Row>
      <Row title="CompanyBadge">
        <CompanyBadge company={company} />
        <CompanyBadge
          company={{ name: 'Gebäudereinigung Hohenstein und Söhne Nachfolger GmbH' }}
          style={{ width: 260 }}
        />
      </Row>
      <Row title="DrawerItem, InfoNumber">
        <View style={{ width: 280 }}>
          <CompanyBadgeListHeader company={company} onPress={press} />
          <VerifyEmailItem onPress={press} />
          <DrawerItem icon={SvgIds.payPeriodView} text="Checked" checked onPress={press} />
          <DrawerItem icon={SvgIds.notifications} text="Selected" selected infoNumber={2} onPress={press} />
          <DrawerItem icon={SvgIds.export} text="Arbeitszeitnachweise Exportieren" infoNumber={12} onPress={press} />
        </View>
        <InfoNumber number={7} />
        <InfoNumber number={1250} />
      </Row>
      <Row title="DrawerButton">
        <View style={{ padding: spacing('md'), backgroundColor: colors.header }}>
          <DrawerButton onPress={press} />
        </View>
      </Row>
      <Row title="Screen">
        <View style={{ flex: 1, minWidth: 300, height: 640, backgroundColor: colors.bg }}>
          <DrawerContentContext value={(props) => <DrawerContent {...props} />}>
            <NavigationContainer>
              <Stack.Navigator screenOptions={{ headerShown: false }}>
                <Stack.Screen name="notifications" component={Notifications} />
              </Stack.Navigator>
            </NavigationContainer>
          </DrawerContentContext>
        </View>
      </Row>
    </Provider>
  );
}

/**
 * Created once, outside the component: made anew on each render, it would be another component
 * type each time, and React would remount the screens. It may stand below Drawer, which reads it
 * only when rendering.
 */
const Stack = createNativeStackNavigator();

/**
 * Kept at module level for the same reason, so that the navigator gets the same component on each
 * render.
 */
const Notifications = () => (
  <Screen title="Notifications" style={{ padding: spacing('lg') }}>
    <Text>A column in a wide window, else behind the button</Text>
  </Screen>
);
