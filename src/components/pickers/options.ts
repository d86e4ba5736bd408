import type { ReactNode } from 'react';
import type { SvgId } from '../icons/Icon';

export interface OptionsModalOption {
  /** Unique within its list. */
  value: string | number;
  text?: string;
  icon?: SvgId;
  iconSize?: number;
  /** Draws the leading icon. */
  renderIcon?: () => ReactNode;
  /** A short text at the row's end. */
  description?: string;
  destructive?: boolean;
  disabled?: boolean;
  /** A spinner at the row's end; presses still count. */
  loading?: boolean;
  /** One option with this field makes a list to choose from: its rows keep room for the check. */
  selected?: boolean;
  onPress?: (value: string | number) => void;
  /** Asked first: only true lets the action run. */
  onConfirmation?: () => boolean | Promise<boolean>;
  /** Draws the whole row, which then looks after its own presses. */
  customRenderer?: (sheet: { onRequestClose?: () => void }) => ReactNode;
}

/** Closes, asks and acts, in this order. The action waits a frame, so that the list can begin to close. */
export async function pickOption(option: OptionsModalOption, close?: () => void): Promise<void> {
  close?.();
  if (!(await isConfirmed(option))) return;
  const { onPress, value } = option;
  if (onPress) requestAnimationFrame(() => onPress(value));
}

async function isConfirmed({ onConfirmation }: OptionsModalOption): Promise<boolean> {
  if (!onConfirmation) return true;
  try {
    return await onConfirmation();
  } catch {
    return false;
  }
}
