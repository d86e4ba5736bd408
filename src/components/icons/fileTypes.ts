import { avatarColors, colors } from '../theme';

const [, , clay, moss, , leaf, blue, , pink, , , earth] = avatarColors;
const { highlight: web, timeOffColor: sound, empty: plain, red } = colors;

/** What stands on a file's badge. Types in one line look the same. */
export const fileTypes: readonly { ids: readonly string[]; label: string; color: string }[] = [
  { ids: ['pdf'], label: 'PDF', color: red },
  { ids: ['doc', 'docx'], label: 'DOC', color: blue },
  { ids: ['xls', 'xlsx'], label: 'XLS', color: leaf },
  { ids: ['csv'], label: 'CSV', color: leaf },
  { ids: ['ppt', 'pptx'], label: 'PPT', color: clay },
  { ids: ['txt'], label: 'TXT', color: plain },
  { ids: ['jpg', 'jpeg'], label: 'JPG', color: moss },
  { ids: ['png'], label: 'PNG', color: moss },
  { ids: ['gif'], label: 'GIF', color: moss },
  { ids: ['tiff', 'ico', 'svg', 'webp'], label: 'IMG', color: moss },
  { ids: ['psd'], label: 'PSD', color: blue },
  { ids: ['eps'], label: 'EPS', color: clay },
  { ids: ['dwg'], label: 'DWG', color: earth },
  { ids: ['mpeg', 'mpg', 'mp4'], label: 'MP4', color: pink },
  { ids: ['webm', 'wmv'], label: 'VID', color: pink },
  { ids: ['avi'], label: 'AVI', color: pink },
  { ids: ['mov'], label: 'MOV', color: pink },
  { ids: ['mp3'], label: 'MP3', color: sound },
  { ids: ['ogg'], label: 'OGG', color: sound },
  { ids: ['wav'], label: 'WAV', color: sound },
  { ids: ['html'], label: 'HTML', color: web },
  { ids: ['css'], label: 'CSS', color: web },
  { ids: ['json'], label: 'JSON', color: web },
  { ids: ['xml'], label: 'XML', color: web },
  { ids: ['dll'], label: 'DLL', color: plain },
  { ids: ['zip'], label: 'ZIP', color: earth },
];
