import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { fireEvent, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { vi } from 'vitest';
import { AppHeader } from './AppHeader';
import { renderInScreen } from '../renderInScreen';
import { Text } from '../text/Text';
import { TabRoutesContext } from './useIsTabRoute';

const goBack = vi.fn();

function show(
  { canGoBack, route }: { canGoBack: boolean; route: string },
  props: ComponentProps<typeof AppHeader> = {},
) {
  // The parts of the navigation that the header asks for.
  const navigation = { canGoBack: () => canGoBack, goBack } as never;
  return renderInScreen(
    <TabRoutesContext value={(name) => name === 'planner'}>
      <NavigationContext value={navigation}>
        <NavigationRouteContext value={{ key: route, name: route }}>
          <AppHeader {...props} />
        </NavigationRouteContext>
      </NavigationContext>
    </TabRoutesContext>,
  );
}

const backButton = () => screen.queryByRole('button', { name: 'Back' });

test('there is a way back on screens that have one and are no tabs', () => {
  const cases = [
    { canGoBack: true, route: 'job' },
    { canGoBack: true, route: 'planner' },
    { canGoBack: false, route: 'job' },
  ];
  const shown = cases.map((screenState) => {
    const { unmount } = show(screenState);
    const button = backButton();
    if (button) fireEvent.click(button);
    unmount();
    return button !== null;
  });
  expect(shown).toEqual([true, false, false]);
  expect(goBack).toHaveBeenCalledTimes(1);
  show({ canGoBack: true, route: 'job' }, { headerLeft: () => <Text>Menu</Text> });
  expect([screen.getByText('Menu') !== null, backButton()]).toEqual([true, null]);
});

test('a title function draws the title; a text in its place wins over the title', () => {
  const state = { canGoBack: false, route: 'job' };
  const { unmount } = show(state, {
    title: 'Alder Pharmacy',
    headerTint: 'red',
    headerTitle: ({ children, tintColor }) => <Text>{`${children} in ${String(tintColor)}`}</Text>,
  });
  screen.getByText('Alder Pharmacy in red');
  unmount();
  show(state, { title: 'Jobs', headerTitle: 'Job' });
  expect(screen.getByRole('heading').textContent).toBe('Job');
});
