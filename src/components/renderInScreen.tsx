import { render } from '@testing-library/react';
import type { ReactElement } from 'react';
import { View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { tapGuard } from './dialogs/tapGuard';

const insets = { top: 0, bottom: 0, left: 0, right: 0 };

/** For tests of what asks for the screen's insets: dialogs, toasts and headers. */
export const renderInScreen = (content: ReactElement) =>
  render(content, {
    wrapper: ({ children }) => (
      <SafeAreaInsetsContext value={insets}>
        <View {...tapGuard}>{children}</View>
      </SafeAreaInsetsContext>
    ),
  });
