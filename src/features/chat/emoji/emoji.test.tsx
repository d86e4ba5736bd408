import all from '@/assets/emoji.json';
import { Categories, charFromEmojiObject, drawableEmoji, filterEmoji } from './emoji';
import { addRecentEmoji, loadRecentEmoji } from './recentEmoji';

const find = (search: string, list = all) => filterEmoji(list, [], undefined, search).map(charFromEmojiObject);

test.each([
  ['android', 28, []],
  ['android', 29, ['🥱']],
  ['web', undefined, ['🥱']],
  ['ios', '18.1', ['🫠', '🥱']],
])('%s %s lists what its font can draw', (OS, Version, drawn) => {
  const list = drawableEmoji(all, { OS, Version });
  expect([...find('melting_face', list), ...find('yawning', list)]).toEqual(drawn);
});

test('a search ignores case, and finds the very characters of the quick reactions', () => {
  expect(find('THUMBSUP')).toEqual(['👍']);
  expect(find('open mouth')).toContain('😮');
});

test('recent emoji are listed newest first, once each, and can be searched', async () => {
  for (const name of ['fire', 'hammer', 'fire']) {
    for (const emoji of all.filter(({ short_names }) => short_names.includes(name))) await addRecentEmoji(emoji);
  }
  const history = await loadRecentEmoji();
  const recent = (search: string) => filterEmoji(all, history, Categories.history, search).map(charFromEmojiObject);
  expect(recent('')).toEqual(['🔨', '🔥']);
  expect(recent('fi')).toEqual(['🔥']);
});
