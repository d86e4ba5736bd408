import { Provider } from 'react-redux';
import { StyleSheet, View } from 'react-native';
import { getTabList } from '@/app/tabs/catalogue';
import { TabBarConfigScreen } from '@/app/tabs/TabBarConfigScreen';
import { TabItem } from '@/app/tabs/TabItem';
import { onInk } from '@/components/theme/surface';
import { AppTheme, colors } from '@/components/theme';
import { LinkMessageTypes } from '@/domain/constants';
import type { Notification } from '@/domain/records/notification';
import { t } from '@/i18n';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { Row } from '../Row';

const message: Notification = {
  id: 'message',
  title: '',
  body: '',
  timestamp: 0,
  data: { type: LinkMessageTypes.chatMessageReceived, chatId: 'team' },
  company: 'c',
  userIds: [],
};
const unread = Array.from({ length: 12 }, () => message);
const store = createStore(seenBy('olga', {}, { notifications: { ...initial.notifications, unread } }));
const tabs = getTabList(['planner', 'chat', 'export-timesheets', 'employees'], true, null, null);
const press = () => {};

export default function Tabs() {
  return (
    <Provider store={store}>
      <Row title="TabItem">
        <View {...onInk} style={styles.bar}>
          {tabs.map((tab, index) => (
            <TabItem key={tab.key} tab={tab} index={index} activeIndex={1} onPress={press} t={t} />
          ))}
        </View>
      </Row>
      <Row title="TabBarConfigScreen">
        <View style={styles.screen}>
          <TabBarConfigScreen />
        </View>
      </Row>
    </Provider>
  );
}

const styles = StyleSheet.create({
  bar: { ...AppTheme.row, width: 358, backgroundColor: colors.tabBarBg },
  screen: { width: '100%', height: 700 },
});
