/** The words in which the rules of the Realtime Database are written. */
export type Rules = { [name: string]: string | string[] | Rules };

export const owner = isOwner('$pin');
export const joined = hasJoined('$pin');
export const admin = isAdmin('$pin');
export const member = any(owner, joined);
export const self = '(auth != null && $uid === auth.uid)';
export const developer = '(auth != null && auth.token.developer === true)';

// The owner always has this right, so that a wrong default cannot lock everybody out.
const ownSetting = `${person('$pin')}.child('access/wages')`;
export const wages = any(
  owner,
  all(
    admin,
    `(${ownSetting}.exists() ? ${ownSetting}.val() : ${company('$pin')}.child('employeeAccess/wages').val()) !== false`,
  ),
);
/** Who marks somebody's pay: whoever decides about wages, and admins their own. */
export const paymaster = (isOwn: string) => any(wages, all(admin, isOwn));

export function any(...conditions: string[]): string {
  return `(${conditions.join(' || ')})`;
}

export function all(...conditions: string[]): string {
  return `(${conditions.join(' && ')})`;
}

export function write(condition: string): Rules {
  return { '.write': condition };
}

export const check = (condition: string): Rules => ({ '.validate': condition });

/** Up to 1,000 items. Admins can go on where a member has filled a list. */
export const listOf = (item: Rules, index = '$index'): Rules => {
  const isPlace = any(`${index}.matches(/^[0-9]{1,3}$/)`, all(`${index}.matches(/^[0-9]{4}$/)`, admin));
  return {
    '.validate': "newData.hasChild('0')",
    [index]: { ...item, '.validate': all(isPlace, String(item['.validate'])) },
  };
};

/** Clocks that have lost their time begin in 1970, which in America was still the day before. */
export function isDay(value: string): string {
  return all(
    any(`${value}.matches(/^[0-9]{4}-0[1-9]-[0-3][0-9]$/)`, `${value}.matches(/^[0-9]{4}-1[0-2]-[0-3][0-9]$/)`),
    `${value} >= '1969-12-31' && ${value} < '2100'`,
    `!${value}.matches(/00$/) && !${value}.matches(/3[2-9]$/)`,
    // Reports would count what stands on a day that no screen shows.
    `!${value}.matches(/-0[2469]-31$/) && !${value}.matches(/-11-31$/) && !${value}.matches(/-02-30$/)`,
    any(
      `!${value}.matches(/-02-29$/)`,
      `${value}.matches(/[02468][048]-02-29$/)`,
      `${value}.matches(/[13579][26]-02-29$/)`,
    ),
  );
}

export function textUpTo(length: number): string {
  return `newData.isString() && newData.val().length <= ${length}`;
}

export function company(pin: string): string {
  return `root.child('Companies/' + ${pin})`;
}

/** A member's record in a company, the caller's own unless told otherwise. Owners have none. */
export function person(pin: string, uid = 'auth.uid'): string {
  return `root.child('CompaniesUsers/' + ${pin} + '/' + ${uid})`;
}

function isOwner(pin: string): string {
  return all('auth != null', `${company(pin)}.child('owner').val() === auth.uid`);
}

function hasJoined(pin: string): string {
  return all('auth != null', `${person(pin)}.child('id').exists()`, `${person(pin)}.child('deleted').val() !== true`);
}

/** For admins, and for those members to whom a condition applies. */
export function orAdmin(condition: string): string {
  return any(owner, all(joined, any(`${person('$pin')}.child('isAdmin').val() === true`, condition)));
}

export function isAdmin(pin: string): string {
  return any(isOwner(pin), all(hasJoined(pin), `${person(pin)}.child('isAdmin').val() === true`));
}
