import { pictureName } from './picture';

test.each([
  ['https://storage/v0/b/app/o/ChatMedia%2F7f3a-1710?alt=media&token=1/2', '7f3a-1710'],
  ['file:///cache/ImagePicker/Kitchen%20plan.jpeg', 'Kitchen plan'],
  ['https://host/photo.final.png#top', 'photo.final'],
  ['https://host/o/..%2F..%2Fetc%2F..', 'image'],
  ['https://host/a%2F..%5C..%5Cx.jpg', 'x'],
  ['https://host/100%.jpg', '100%'],
  ['', 'image'],
])('%s is named %s', (address, name) => expect(pictureName(address)).toBe(name));
