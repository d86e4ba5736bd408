import type { AnimatedFlatListProps } from '@/components/scrolling/animatedFlatListProps';

/** What the screen sets on each of its lists. */
export type ListProps = Pick<AnimatedFlatListProps<unknown>, 'contentContainerStyle' | 'onRefresh' | 'scrollY'>;
