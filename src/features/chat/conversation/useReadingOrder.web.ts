import { useState } from 'react';
import type { View } from 'react-native';

/** Until the list has come to rest. */
const DELAY = 100;

/** The list reuses its rows, so they end up in the page in any order. Tab and screen readers go by that order. */
export const useReadingOrder = () => useState(createReadingOrder)[0];

function createReadingOrder() {
  let list: Element | null | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    row(row: View | null) {
      // Each row lies in a cell of the list.
      if (row instanceof Element) list = row.parentElement?.parentElement;
    },
    restore() {
      clearTimeout(timer);
      timer = setTimeout(() => list && sortByPlace(list), DELAY);
    },
  };
}

function sortByPlace(list: Element): void {
  const cells = [...list.children].filter((cell) => cell instanceof HTMLElement);
  const sorted = cells.toSorted((a, b) => parseFloat(a.style.top) - parseFloat(b.style.top));
  if (sorted.every((cell, index) => cell === cells[index])) return;
  // What has the focus would lose it by being moved.
  const fixed = Math.max(
    0,
    sorted.findIndex((cell) => cell.contains(document.activeElement)),
  );
  sorted[fixed]?.before(...sorted.slice(0, fixed));
  sorted[fixed]?.after(...sorted.slice(fixed + 1));
}
