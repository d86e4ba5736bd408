import { AppLogoIllustration } from '@/assets/illustrations/AppLogoIllustration';
import { EmptyChatsIllustration } from '@/assets/illustrations/EmptyChatsIllustration';
import { EmptyJobsIllustration } from '@/assets/illustrations/EmptyJobsIllustration';
import { FileDrawing } from './FileDrawing';
import { fileTypes } from './fileTypes';
import { GlyphDrawing } from './GlyphDrawing';
import { glyphs } from './glyphs';
import type { Drawing } from './types';

const drawings = new Map<string, Drawing>([
  ['file', FileDrawing],
  ['app-logo', AppLogoIllustration],
  ['empty-chats', EmptyChatsIllustration],
  ['empty-jobs', EmptyJobsIllustration],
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
