import { colors } from './index';

interface Surface {
  slop?: 'small' | 'large';
  focus?: 'inside' | 'none';
  enter?: 'dialog';
}

export const surface = (marks: Surface = {}): object => ({ dataSet: { surface: '', ...marks } });

export const onInk: object = { dataSet: { ink: '' } };

// What styles of single views cannot say: states of the keyboard's focus, movement and coarse pointers.
const sheet = document.createElement('style');
sheet.textContent = `
  :focus-visible { outline: 2px solid ${colors.highlight}; outline-offset: 2px; }
  [data-focus="inside"]:focus-visible { outline-offset: -2px; }
  [data-focus="none"]:focus-visible { outline: none; }
  [data-ink] :focus-visible { outline-color: ${colors.white}; }
  [data-surface] { transition: background-color 120ms linear, border-color 120ms linear, box-shadow 120ms linear, opacity 120ms linear; }
  @media (pointer: coarse) {
    [data-slop]::after { content: ""; position: absolute; inset: -8px; }
    [data-slop="large"]::after { inset: -14px; }
  }
  @media (prefers-reduced-motion: reduce) {
    [data-surface] { transition: none; }
    * { transition-property: opacity, background-color !important; }
  }
`;
document.head.append(sheet);
