interface Surface {
  /** How far touches reach beyond a small control. */
  slop?: 'small' | 'large';
  /** Where the keyboard's focus ring stands: around the control unless given. */
  focus?: 'inside' | 'none';
  /** The control is chosen, and a press changes nothing: Enter confirms the dialog around it. */
  enter?: 'dialog';
}

/** Marks a pressable view for the page's style sheet. Phones have no use for it. */
export const surface = (_surface: Surface = {}): object => ({});

/** For bars in ink: the focus rings inside are white. */
export const onInk: object = {};
