import { t, type TextKey } from '@/i18n';
import type { SvgId } from './ids';

/** What a control that is only an icon is called, unless its caller names it. */
const labels: Partial<Record<SvgId, TextKey>> = {
  'add-users': 'common:add',
  'android-back': 'common:back',
  'arrow-left': 'common:prev',
  'arrow-right': 'common:next',
  calendar: 'common:calendar',
  check: 'common:done',
  'check-line': 'common:done',
  close: 'common:close',
  download: 'common:download',
  edit: 'common:edit',
  history: 'common:history',
  info: 'common:help',
  'info-circle': 'common:help',
  'ios-back': 'common:back',
  list: 'common:list',
  location: 'common:location',
  'more-dots': 'common:more',
  note: 'common:notes',
  notifications: 'common:notifications',
  plus: 'common:add',
  'plus-small': 'common:add',
  search: 'common:search',
  send: 'common:submit',
  settings: 'common:settings',
  share: 'common:share_file',
  today: 'common:today',
  trash: 'common:delete',
  'trash-filled': 'common:delete',
  'vertical-dots': 'common:more',
};

export const iconLabel = (id: SvgId | undefined): string | undefined => {
  const key = id && labels[id];
  return key && t(key);
};
