import { any, check, listOf, type Rules, textUpTo } from './conditions';

const key = check(textUpTo(128));
const size = check('newData.isNumber() && newData.val() >= 0 && newData.val() < 1000000');
const isPicture = "newData.hasChildren(['id', 'uri'])";
const anyValue = check(any(textUpTo(2_000), 'newData.isNumber()', 'newData.isBoolean()'));

const pictureFields: Rules = { id: key, uri: check(textUpTo(50_000)), width: size, height: size, type: key };

/** The pictures of a note. Older records hold a single one in place of the list. */
export const pictures: Rules = {
  ...listOf({ '.validate': isPicture, ...pictureFields, $other: anyValue }, '$picture'),
  ...pictureFields,
  '.validate': any(isPicture, "newData.hasChild('0')"),
};
