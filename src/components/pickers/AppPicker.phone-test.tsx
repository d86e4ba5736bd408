import { fireEvent, render, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';
import { AppPicker } from './AppPicker';

test('the wheel takes the row that it rests on, also when a drag is let go right there', () => {
  const choose = jest.fn();
  const items = ['Monday', 'Tuesday', 'Wednesday'].map((label, value) => ({ label, value }));
  render(<AppPicker items={items} selectedValue={0} onValueChange={choose} />);
  const wheel = screen.UNSAFE_getByType(ScrollView);
  const letGo = (y: number, target: number) =>
    fireEvent(wheel, 'scrollEndDrag', { nativeEvent: { contentOffset: { y }, targetContentOffset: { y: target } } });

  letGo(40, 40);
  expect(choose).toHaveBeenLastCalledWith(1, 1);
  letGo(30, 80);
  expect(choose).toHaveBeenCalledTimes(1);
  fireEvent(wheel, 'momentumScrollEnd', { nativeEvent: { contentOffset: { y: 80 } } });
  expect(choose).toHaveBeenLastCalledWith(2, 2);
});
