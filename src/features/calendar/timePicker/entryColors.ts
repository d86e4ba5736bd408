/*
 * Turns the highlighted or selected state of a control into theme colours, without keeping any
 * state.
 */
import { colors } from '@/components/theme';

const chosen = { backgroundColor: colors.highlightFaded, color: colors.highlight };

export const useInputColors = (highlighted: boolean) =>
  highlighted
    ? { ...chosen, placeholderTextColor: colors.bgTextMeta }
    : { backgroundColor: colors.lightGrey, color: colors.text, placeholderTextColor: colors.empty };

/**
 * Returns the shared `chosen` object itself, so a caller that changed it would change later
 * results.
 */
export const useSwitchColors = (selected: boolean) =>
  selected ? chosen : { backgroundColor: colors.white, color: colors.text };

/** Of the number under the hand's end. */
export const useTextColorOnPrimary = () => colors.white;
