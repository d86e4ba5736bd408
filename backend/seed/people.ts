import type { Employee, PendingEmployee, Role } from '@/domain/records/people';

export const PASSWORD = 'northside';

export const OWNER = {
  uid: 'demo-olivia',
  name: 'Olivia Hart',
  email: 'olivia@northside.test',
  wage: '62',
  color: '#6B4636',
};

export const roles: Role[] = [
  { id: 'demo-roofers', title: 'Roofers' },
  { id: 'demo-carpenters', title: 'Carpenters' },
  { id: 'demo-office', title: 'Office' },
];

type Row = [
  name: string,
  role: 'roofers' | 'carpenters' | 'office',
  wage: string,
  color: string,
  more?: Partial<Employee>,
];

const rows: Row[] = [
  ['Marcus Webb', 'office', '41.5', '#8A3FA0', { isAdmin: true }],
  ['Ines Carvalho', 'office', '29', '#B8502A', { access: { clients: 'edit', invoices: 'edit' }, regularWorkDay: 6 }],
  ['Tomasz Zielinski', 'roofers', '34', '#C93A78'],
  ['Aisha Karim', 'roofers', '31.5', '#2A6FBF'],
  ['Ben Okafor', 'roofers', '28', '#5F6F78'],
  ['Luca Moretti', 'roofers', '27.25', '#7D6608'],
  ['Priya Nair', 'roofers', '26', '#1F4D3A'],
  ['Jonas Lind', 'carpenters', '35', '#1C8052'],
  ['Sofia Reyes', 'carpenters', '32.5', '#1B3A66'],
  ['Daniel Cho', 'carpenters', '30', '#55780F'],
  ['Hannah Brandt', 'carpenters', '28.75', '#3A2460'],
  ['Omar Haddad', 'carpenters', '24', '#861332', { regularWorkDay: 4 }],
  ['Grace Mbeki', 'roofers', '23.5', '#1F2FD6'],
];

/** An admin and twelve employees. */
export const members = rows.map(([name, role, wage, color, more]) => {
  const first = name.split(' ')[0]?.toLowerCase() ?? '';
  const email = `${first}@northside.test`;
  const employee: Employee = { id: `demo-${first}`, name, email, roleId: `demo-${role}`, color, ...more };
  return { employee, email, wage };
});

const walter: Employee = { id: 'demo-walter', name: 'Walter Quinn', roleId: 'demo-roofers', deleted: true };
export const laidOff = { employee: walter, wage: '30' };

/** Invited by e-mail, without an answer so far. */
export const INVITED = 'noah@northside.test';

const pendingRows = [
  ['204816', 'Mia Novak'],
  ['357902', 'Samuel Osei'],
  ['618340', 'Chloe Martin'],
] as const;

/** Whoever signs up and enters the PIN becomes this person. */
export const pending = pendingRows.map(([pin, name]): PendingEmployee => ({
  id: pin,
  pin,
  name,
  pending: true,
  roleId: 'demo-roofers',
}));
