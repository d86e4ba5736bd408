import { render } from '@testing-library/react';
import { Text } from './Text';

/** As browsers do it: each text of the page gives way to an element with its translation. */
function translate(element: Element) {
  for (const node of element.childNodes) {
    if (node instanceof Element) translate(node);
    else {
      const font = document.createElement('font');
      font.textContent = node.textContent;
      node.replaceWith(font);
    }
  }
}

const h = <Text key="h">h </Text>;
const m = <Text key="m">m</Text>;

test.each([
  ['another value', [7, h, 30, m], [8, h, 15, m], '8h 15m'],
  ['a value before the first', [false, 59, m], [1, h, 0, m], '1h 0m'],
  ['a value less', [8, h, 30, m], [false, 45, m], '45m'],
  ['another value in a plain text', ['No. ', 7], ['No. ', 8], 'No. 8'],
  ['an element after a plain text', ['45'], ['50', m], '50m'],
  ['a plain text without its elements', ['50', m], ['45'], '45'],
])('a translated page shows %s', (_, before, after, text) => {
  const { container, rerender } = render(<Text>{before}</Text>);
  translate(container);
  rerender(<Text>{after}</Text>);
  expect(container.textContent).toBe(text);
});
