import { fireEvent, render } from '@testing-library/react-native';
import { type Ref, useImperativeHandle } from 'react';
import { View, type ViewProps } from 'react-native';
import * as direction from '@/components/theme/direction';
import { addDays } from '@/domain/dates/dates';
import { DAY_WIDTH } from './rows';
import { TimelineGrid } from './TimelineGrid';

const mockScrollTo = jest.fn();
jest.mock('@/components/scrolling/ScrollView', () => ({ ScrollView: mockScrollView }));

function mockScrollView({ ref, ...props }: ViewProps & { ref: Ref<object> }) {
  useImperativeHandle(ref, () => ({ scrollTo: mockScrollTo }));
  return <View {...props} testID="sideways" />;
}

test.each([
  { isRTL: false, daysFromLeft: 5 },
  { isRTL: true, daysFromLeft: 30 - 5 - 4 },
])('the sixth of thirty days comes first in a window of four, right to left: $isRTL', ({ isRTL, daysFromLeft }) => {
  jest.replaceProperty(direction, 'isRTL', isRTL);
  const days = Array.from({ length: 30 }, (_, index) => addDays('2024-06-01', index));
  const view = render(<TimelineGrid days={days} rows={[]} scrollTarget={5 * DAY_WIDTH} onRequestPress={() => {}} />);
  fireEvent(view.getByTestId('sideways'), 'layout', { nativeEvent: { layout: { width: 4 * DAY_WIDTH } } });
  expect(mockScrollTo).toHaveBeenLastCalledWith({ x: daysFromLeft * DAY_WIDTH, animated: true });
});
