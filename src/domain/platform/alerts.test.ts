import { type Alert, confirmDeleteItem, presentAlert } from './alerts';

const t = (key: string) => key;

test.each([
  ['common:cancel', false],
  ['common:delete', true],
])('%s answers %s to a deletion', async (label, answer) => {
  const press: Alert = (_title, _message, buttons) => buttons?.find(({ text }) => text === label)?.onPress?.();
  expect(await confirmDeleteItem(press, t)).toBe(answer);
});

test('a presented alert is only closed by its button', () => {
  const shown: unknown[] = [];
  presentAlert((...dialog) => shown.push(...dialog), 'Title', 'Message', t);
  expect(shown).toEqual(['Title', 'Message', [{ text: 'common:ok' }], { cancelable: false }]);
});
