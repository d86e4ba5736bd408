import { Children, createContext, type ReactNode, type Ref, use } from 'react';
import { Platform, Text as NativeText, type TextProps as NativeTextProps } from 'react-native';
import { startAligned } from './startAligned';
import { AppTheme, MAX_FONT_SCALE } from '../theme';

// Else a long word would keep a text in a row from shrinking in the browser.
const base = { ...AppTheme.text, ...startAligned, minWidth: 0 };

const InsideText = createContext(false);

export interface TextProps extends NativeTextProps {
  ref?: Ref<NativeText>;
}

/** The app's text: its font, its colour and the cap on enlarged texts. A text inside a text takes the outer one's look. */
export function Text({ style, children, ...props }: TextProps) {
  const inside = use(InsideText);
  const text = (
    <NativeText maxFontSizeMultiplier={MAX_FONT_SCALE} {...props} style={inside ? style : [base, style]}>
      {Platform.OS === 'web' && Array.isArray(children) ? separate(children) : children}
    </NativeText>
  );
  return inside || isPlain(children) ? text : <InsideText value={true}>{text}</InsideText>;
}

/** Most texts hold nothing that would ask for the context. */
const isPlain = (children: ReactNode): boolean =>
  typeof children === 'string' || typeof children === 'number' || children === null || children === undefined;

/**
 * Gives each text beside others an element of its own. A browser's translator puts elements in the place of texts, and
 * React would go on with those that have left the page, unless a text is all that its element holds.
 */
function separate(children: ReactNode[]): ReactNode {
  const parts: ReactNode[] = [];
  for (const child of Children.toArray(children)) {
    const last = parts.at(-1);
    if (typeof child === 'object') parts.push(child);
    else if (typeof last === 'string') parts[parts.length - 1] = `${last}${child}`;
    else parts.push(`${child}`);
  }
  if (parts.length < 2) return parts[0];
  return parts.map((part, index) => (typeof part === 'string' ? <span key={index}>{part}</span> : part));
}
