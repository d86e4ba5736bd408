import { lazy, Suspense } from 'react';
import { AppLogoIllustration } from '@/components/icons/illustrations/AppLogoIllustration';
import { lazyLoadModule } from '@/domain/platform/modules';
import { FileDrawing } from './FileDrawing';
import { fileTypes } from './fileTypes';
import { GlyphDrawing } from './GlyphDrawing';
import { glyphs } from './glyphs';
import type { Drawing } from './types';

/** Pictures that stand in few places are fetched with the first of them. */
const later = (load: () => Promise<Drawing>): Drawing => {
  const Picture = lazy(async () => ({ default: await lazyLoadModule(load) }));
  return (props) => (
    <Suspense>
      <Picture {...props} />
    </Suspense>
  );
};

const drawings = new Map<string, Drawing>([
  ['file', FileDrawing],
  ['app-logo', AppLogoIllustration],
  [
    'empty-chats',
    later(() =>
      import('@/components/icons/illustrations/EmptyChatsIllustration').then(
        (picture) => picture.EmptyChatsIllustration,
      ),
    ),
  ],
  [
    'empty-jobs',
    later(() =>
      import('@/components/icons/illustrations/EmptyJobsIllustration').then((picture) => picture.EmptyJobsIllustration),
    ),
  ],
]);

for (const [id, glyph] of Object.entries(glyphs)) {
  drawings.set(id, (props) => <GlyphDrawing {...props} glyph={glyph} />);
}
for (const { ids, label, color } of fileTypes) {
  const drawing: Drawing = (props) => <FileDrawing {...props} label={label} color={color} />;
  for (const id of ids) drawings.set(id, drawing);
}

const Nothing: Drawing = () => null;

/** The drawing of an icon id; an unknown id draws nothing. */
export const getSvg = (id: string | undefined): Drawing => drawings.get(id ?? '') ?? Nothing;
