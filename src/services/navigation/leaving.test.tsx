import { vi } from 'vitest';
import { forceGoBack, navigationToEmployeeHoursScreen } from './leaving';

const createNavigation = (canGoBack = false) => ({
  navigate: vi.fn(),
  replace: vi.fn(),
  goBack: vi.fn(),
  canGoBack: () => canGoBack,
  popToTop: vi.fn(),
});

test('leaving a screen with others beneath it, or with none', () => {
  const inside = createNavigation(true);
  forceGoBack(inside, 'auth');
  expect(inside.popToTop).toHaveBeenCalled();
  expect(inside.replace).not.toHaveBeenCalled();

  const alone = createNavigation();
  forceGoBack(alone, 'auth');
  expect(alone.replace).toHaveBeenCalledWith('login');
  expect(alone.popToTop).not.toHaveBeenCalled();
});

const day = { initialDate: '2024-03-05', initialFilter: 'day' };
test.each([
  ["one's own", false, 'me', [['my-hours', { employeeId: null, ...day }]]],
  ["an employee's, by an admin", true, 'other', [['employee-planner', { employeeId: 'other', ...day }]]],
  ["a colleague's", false, 'other', []],
])('opening hours: %s', (_, isAdmin, employeeId, opened) => {
  const navigation = createNavigation();
  navigationToEmployeeHoursScreen(navigation, isAdmin, 'me', employeeId, 'day', '2024-03-05');
  expect(navigation.navigate.mock.calls).toEqual(opened);
});
