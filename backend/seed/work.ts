import type { Client } from '@/domain/records/client';
import type { Job } from '@/domain/records/job';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';

const created = Date.UTC(2026, 0, 12, 8);

const client = (id: string, name: string, businessName: string, street: string, phoneNumber: string): Client => ({
  id: `demo-${id}`,
  name,
  businessName,
  description: '',
  email: `${id}@clients.test`,
  phoneNumber,
  address1: street,
  address2: '',
  city: 'Portland',
  state: 'OR',
  postalCode: '97209',
  country: 'US',
  createdAt: created,
});

export const clients: Client[] = [
  client('harbour', 'Ruth Adler', 'Harbour Housing', '18 Wharf Street', '503-555-0114'),
  client('school', 'Peter Lang', 'Elm Park School', '240 Elm Park Road', '503-555-0131'),
  client('fisher', 'Dana Fisher', '', '7 Juniper Lane', '503-555-0178'),
];

const task = (id: string, title: string, color: string, billableRate: string): WorkDayTask => ({
  id: `demo-${id}`,
  title,
  description: '',
  color,
  billable: billableRate !== '',
  billableRate,
  billableRateModifierType: 'fixed',
  modifiesBaseWage: false,
  baseWageModifierValue: '',
  baseWageModifierType: 'fixed',
});

export const tasks: WorkDayTask[] = [
  task('strip', 'Strip old roof', '#c2571a', '68'),
  task('frame', 'Framing', '#2f6fb3', '74'),
  task('shingle', 'Shingles', '#2d8a57', '70'),
  task('drive', 'Driving', '#7a5ea8', ''),
];

export const taskGroups: TaskGroup[] = [
  {
    id: 'demo-reroof',
    title: 'New roof',
    tasks: ['demo-strip', 'demo-frame', 'demo-shingle'],
    instructions: [{ id: 'demo-reroof-1', text: 'Photograph every side before you start' }],
  },
];

type JobRow = Pick<Job, 'name' | 'client' | 'address' | 'description'> & {
  id: string;
  notes?: string[];
  more?: Partial<Job>;
};

const job = ({ id, notes = [], more, ...row }: JobRow): Job => ({
  ...row,
  id: `demo-${id}`,
  archived: false,
  createdAt: created,
  notes: notes.map((text, index) => ({ id: `demo-${id}-${index + 1}`, text, isMarked: index === 0 })),
  ...more,
});

export const jobs: Job[] = [
  job({
    id: 'wharf',
    name: 'Wharf Street 18',
    client: 'demo-harbour',
    address: '18 Wharf Street, Portland',
    description: 'New roof on the front building',
    notes: ['Scaffold checked', 'Order 40 more bundles', 'Clear the gutters on the yard side'],
    more: {
      tasks: ['demo-strip', 'demo-frame', 'demo-shingle'],
      details: 'Keys are with the caretaker, ground floor.',
    },
  }),
  job({
    id: 'gym',
    name: 'Elm Park gym',
    client: 'demo-school',
    address: '240 Elm Park Road, Portland',
    description: 'Beams and new skylights',
    notes: ['Measure the skylights', 'Quiet work only until 15:00'],
    more: { tasks: ['demo-frame'] },
  }),
  job({
    id: 'juniper',
    name: 'Juniper Lane porch',
    client: 'demo-fisher',
    address: '7 Juniper Lane, Portland',
    description: 'Porch with a cedar roof',
  }),
  job({ id: 'workshop', name: 'Workshop', client: '', address: '', description: 'Work in our own yard' }),
  job({
    id: 'mill',
    name: 'Old Mill shed',
    client: 'demo-harbour',
    address: '3 Mill Street, Portland',
    description: 'Finished in December',
    more: { archived: true },
  }),
];
