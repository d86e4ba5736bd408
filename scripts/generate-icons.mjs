/**
 * Writes the drawings of the icon set that come from the icon package as compact path data, so that the app carries
 * only the icons it uses. Run it after a change of the table below: node scripts/generate-icons.mjs
 */
import { execFileSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';

const outline = {
  accountant: 'cash-banknote',
  'add-chat': 'message-plus',
  'add-emoji': 'mood-plus',
  'add-users': 'user-plus',
  admin: 'user-shield',
  analyze: 'chart-bar',
  'android-back': 'arrow-left',
  'android-logo': 'brand-android',
  announcement: 'speakerphone',
  'arrow-down': 'chevron-down',
  'arrow-left': 'chevron-left',
  'arrow-right': 'chevron-right',
  'arrow-up': 'chevron-up',
  attach: 'paperclip',
  calendar: 'calendar',
  camera: 'camera',
  celebrate: 'balloon',
  chat: 'message-circle',
  check: 'check',
  clock: 'clock',
  close: 'x',
  coffee: 'coffee',
  'company-profile': 'building-store',
  contacts: 'address-book',
  copy: 'copy',
  'create-invoice': 'file-plus',
  danger: 'alert-triangle',
  'double-check-line': 'checks',
  download: 'download',
  edit: 'pencil',
  emoji: 'mood-smile',
  employee: 'user',
  enter: 'login-2',
  expand: 'arrows-maximize',
  export: 'file-export',
  flip: 'camera-rotate',
  globe: 'world',
  go: 'arrow-right',
  google: 'brand-google',
  handshake: 'heart-handshake',
  help: 'lifebuoy',
  'hide-password': 'eye-off',
  history: 'history',
  holiday: 'confetti',
  image: 'photo',
  info: 'help-circle',
  'info-circle': 'info-circle',
  invoice: 'file-dollar',
  'ios-logo': 'brand-apple',
  job: 'briefcase',
  'job-access': 'key',
  keyboard: 'keyboard',
  language: 'language',
  list: 'list-details',
  location: 'map-pin',
  lock: 'lock',
  mail: 'mail',
  'mark-paid': 'cash',
  mask: 'masks-theater',
  menu: 'menu-2',
  mic: 'microphone',
  'month-view': 'calendar-month',
  moon: 'moon',
  'more-dots': 'dots',
  note: 'note',
  notifications: 'bell',
  'payperiod-view': 'calendar-week',
  percent: 'percentage',
  phone: 'phone',
  pin: 'pin',
  pip: 'picture-in-picture',
  plus: 'plus',
  'plus-minus': 'plus-minus',
  'point-down': 'hand-finger-down',
  public: 'users',
  reboot: 'refresh',
  role: 'filter',
  schedules: 'calendar-time',
  search: 'zoom',
  'send-invite': 'mail-forward',
  settings: 'settings',
  share: 'share-2',
  'share-link': 'link',
  'show-password': 'eye',
  simpleFile: 'file-text',
  simpleFolder: 'folder',
  star: 'star',
  sun: 'sun',
  task: 'checklist',
  'task-check': 'clipboard-check',
  'team-chat': 'users-group',
  'thumbs-up': 'thumb-up',
  'time-off': 'beach',
  today: 'calendar-event',
  tool: 'tool',
  transfer: 'switch-horizontal',
  trash: 'trash',
  undo: 'arrow-back-up',
  unlock: 'lock-open',
  'vertical-dots': 'dots-vertical',
  video: 'video',
  'wage-increase': 'trending-up',
  'wifi-offline': 'wifi-off',
};

const filled = {
  folder: 'folder',
  'ios-logo-filled': 'brand-apple',
  'mail-filled': 'mail',
  pause: 'player-pause',
  play: 'player-play',
  send: 'send',
  'star-filled': 'star',
  'trash-filled': 'trash',
};

const target = new URL('../src/components/icons/paths.ts', import.meta.url).pathname;

writeFileSync(
  target,
  `// Written by scripts/generate-icons.mjs from Tabler Icons, Copyright (c) 2020-2026 Paweł Kuna, MIT License.
// All drawings lie in a square of 24.

export const outlines = ${JSON.stringify(paths('outline', outline))};

export const fills = ${JSON.stringify(paths('filled', filled))};
`,
);
execFileSync('npx', ['oxfmt', target]);

function paths(kind, names) {
  const url = new URL(`../node_modules/@tabler/icons/tabler-nodes-${kind}.json`, import.meta.url);
  const nodes = JSON.parse(readFileSync(url, 'utf8'));
  return Object.fromEntries(Object.entries(names).map(([id, name]) => [id, toPath(nodes[name], name)]));
}

/** One path for the whole drawing. Each part starts at an absolute place of its own. */
function toPath(parts, name) {
  if (!parts?.every(([element]) => element === 'path')) throw new Error(`No drawing of paths: ${name}`);
  return parts
    .map(([, { d }]) =>
      d
        .replace(/^m/, 'M')
        .replace(/ ?(-) ?/g, ' $1')
        .replace(/([a-zA-Z]) /g, '$1'),
    )
    .join('');
}
