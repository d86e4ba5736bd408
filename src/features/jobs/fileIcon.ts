import { type SvgId, SvgIds } from '@/components/icons/Icon';

const icons: Readonly<Record<string, SvgId>> = SvgIds;

/** The picture of a type of file. */
export function getFileSvg(ext: string): SvgId {
  const id = ext.toLowerCase();
  return (Object.hasOwn(icons, id) && icons[id]) || SvgIds.file;
}
