import { act, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { PortalHost } from '@/components/hosts/Portal';
import type { PushMessageData } from '@/domain/records/notification';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { MessagingSwiper } from './MessagingSwiper';
import type { MessagingSwiperHandle, RightPaneProps } from './swiperProps';

const store = createStore();
const swiper = createRef<MessagingSwiperHandle>();
const List = () => null;
const Conversation = ({ isOpen }: RightPaneProps) => <Text>{isOpen ? 'open' : 'closed'}</Text>;
const tab = (isActive: boolean) => (
  <Provider store={store}>
    <PortalHost>
      <MessagingSwiper
        ref={swiper}
        withPortal
        LeftComp={List}
        RightComp={Conversation}
        data={null}
        isActive={isActive}
      />
    </PortalHost>
  </Provider>
);

const wait = (time: number) => act(() => jest.advanceTimersByTimeAsync(time));
const open = () => act(() => swiper.current?.openDrawer());
const isOpen = () => screen.queryByText('open') !== null;

async function openNotice(id: string, data: PushMessageData) {
  act(
    () =>
      void store.dispatch({ type: ActionTypes.NEW_NOTIFICATION, notification: { id, title: '', message: '', data } }),
  );
  await wait(50);
}

beforeEach(() => {
  jest.useFakeTimers();
  render(tab(true));
});
afterEach(() => jest.useRealTimers());

test('an open pane stays open for the notice of a chat, and gives way to any other', async () => {
  open();
  await wait(500);
  await openNotice('one', { type: 'chat_message_received', chatId: 'pair' });
  open();
  await wait(1000);
  expect(isOpen()).toBe(true);

  await openNotice('two', { workDayId: 'today' });
  await wait(500);
  expect(isOpen()).toBe(false);
});

test('a pane that is still opening when its tab is left does not stay over the next screen', async () => {
  open();
  await wait(100);
  screen.update(tab(false));
  await wait(500);
  await wait(500);
  expect(isOpen()).toBe(false);
});
