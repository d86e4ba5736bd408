import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { FlatList } from 'react-native';
import { PortalHost } from '@/components/hosts/Portal';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { initTranslations, t } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { EmailSignInModal } from './EmailSignInModal';
import { ScreenshotSlider } from './ScreenshotSlider';

beforeAll(() => initTranslations({ en }, 'en'));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());
const wait = (time: number) => act(async () => jest.advanceTimersByTime(time));

test('the sheet keeps what was typed until it has slid out', async () => {
  const sheet = createRef<ModalHandle>();
  const action = jest.fn();
  const navigation = { navigate: action, replace: action, goBack: action, canGoBack: () => false, popToTop: action };
  render(
    <PortalHost>
      <EmailSignInModal ref={sheet} t={t} navigation={navigation} loading={false} onLogin={action} onSignUp={action} />
    </PortalHost>,
  );
  const typed = () => screen.queryByLabelText('username-input')?.props.value;
  expect(typed()).toBeUndefined();
  act(() => sheet.current?.open());
  fireEvent.changeText(screen.getByLabelText('username-input'), 'ann@people.test');
  await wait(400);
  fireEvent.press(screen.getByLabelText('Close'));
  await wait(300);
  expect(typed()).toBe('ann@people.test');
  await wait(300);
  act(() => sheet.current?.open());
  expect(typed()).toBe('');
});

test('the slides move on by themselves', async () => {
  const scroll = jest.spyOn(FlatList.prototype, 'scrollToIndex').mockImplementation(() => {});
  render(<ScreenshotSlider />);
  fireEvent(screen.root, 'layout', { nativeEvent: { layout: { x: 0, y: 0, width: 750, height: 900 } } });
  await wait(4900);
  expect(scroll).not.toHaveBeenCalled();
  await wait(200);
  expect(scroll).toHaveBeenCalledWith({ index: 1, animated: true });
});
