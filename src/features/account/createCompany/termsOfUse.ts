export const introduction =
  'This agreement is between you and Ovanto and governs your use of the Ovanto app, on phones and in the browser. By using the app you accept it. If you do not accept it, do not use the app.';

/** Numbered where they are shown. */
export const sections: readonly { title: string; paragraphs: readonly string[] }[] = [
  {
    title: 'Your account',
    paragraphs: [
      'You need an account to use the app. Register with an e-mail address that is yours, and keep what you tell us about yourself correct.',
      'Keep your password to yourself. You are responsible for what is done with your account; tell us at once if somebody else has used it.',
      'Whoever creates a company in the app confirms that they may do so for that business, and decides who joins it and what each member may see.',
    ],
  },
  {
    title: 'Using the app',
    paragraphs: [
      'You may use the app to record, plan and pay the work of your company, for as long as you keep to this agreement.',
      'Do not use the app for anything unlawful, do not try to reach accounts or records that are not yours, and do not disturb its operation.',
      'Do not copy, sell or rent out the app, and do not take it apart, except where the law allows it in spite of this agreement.',
      'Employers remain responsible for keeping to the labour, pay and privacy laws that apply to them, and for checking totals before wages are paid.',
    ],
  },
  {
    title: 'Intellectual property',
    paragraphs: [
      'The app, its design and its name belong to Ovanto. This agreement gives you the right to use them, not to own them.',
      'What you and your colleagues enter or upload stays yours. You allow us to store, copy and show it as far as the app needs that to work for you.',
      'If you send us ideas for the app, we may use them without owing you anything.',
    ],
  },
  {
    title: 'No warranty',
    paragraphs: [
      'The app is provided as it is. We work to keep it available and correct, but we do not promise that it is always reachable or free of errors.',
      'Positions, times and totals depend on devices, networks and settings that we do not control. Check them before you rely on them.',
    ],
  },
  {
    title: 'Limits of liability',
    paragraphs: [
      'As far as the law allows, Ovanto is not liable for lost profit, lost records or other indirect damage that comes from using the app or from not being able to use it.',
      'Nothing in this agreement limits a liability that the law does not allow to be limited.',
    ],
  },
  {
    title: 'Claims of others',
    paragraphs: [
      'If somebody makes a claim against Ovanto because you broke this agreement or the law while using the app, you cover the costs that this causes.',
    ],
  },
  {
    title: 'Employees and their own data',
    paragraphs: [
      'Employees keep access to the data about themselves, such as their hours, also after they have left a company, and may ask for a copy of it at any time.',
    ],
  },
];
