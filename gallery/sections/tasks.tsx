import { OrderedMap } from 'immutable';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { useModalState } from '@/components/hooks/hooks';
import { avatarColors } from '@/components/theme';
import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDayTask } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { toggleId } from '@/domain/utils/collections';
import { openTaskForm } from '@/features/tasks/editors/taskForm';
import {
  ActiveWorkDayTaskButton,
  ActiveWorkDayTaskManager,
  SelectTaskGroupModalContent,
  SelectWorkDayTaskModalContent,
  TasksRow,
  WorkDayTaskHistoryModal,
} from '@/features/tasks/views';
import { t } from '@/i18n';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { Row, State } from '../Row';

const tasks: WorkDayTask[] = [
  { id: 'strip', title: 'Strip old roof', color: avatarColors[2] },
  { id: 'framing', title: 'Framing', description: 'Rafters, battens and boarding', color: avatarColors[10] },
  { id: 'shingles', title: 'Shingles', color: avatarColors[5] },
].map((task) => openTaskForm(task, []));
const group = { id: 'roof', title: 'New roof', tasks: ['strip', 'framing', 'shingles'], instructions: [] };
const store = createStore(
  seenBy('olga', undefined, {
    workDayTasks: { loaded: true, cache: OrderedMap(tasks.map((task) => [task.id, task])) },
    taskGroups: { loaded: true, cache: OrderedMap({ roof: group }) },
  }),
);

const at = (clock: string) => `2026-03-12T${clock}:00-05:00`;
const started = new Date(Date.now() - 1.5 * HOUR_MS).toISOString();
const day: WorkDay = {
  id: 'day',
  employeeID: 'olga',
  date: '2026-03-12',
  queryDate: '2026-03-12',
  duration: 8 * HOUR_MS,
};
const shift: WorkDay = {
  ...day,
  startTime: at('07:00'),
  endTime: at('15:30'),
  breaks: [{ startTime: at('12:00'), endTime: at('12:30') }],
  tasks: [{ id: 'run', taskId: 'strip', duration: 2.5 * HOUR_MS, startTime: at('07:00'), endTime: at('09:30') }],
};

export default function Tasks() {
  return (
    <Provider store={store}>
      <AlertProvider>
        <Row title="Active task">
          <State name="none" width={358}>
            <Active initial={day} />
          </State>
          <State name="running" width={358}>
            <Active
              initial={{ ...day, activeTask: { id: 'shingles', duration: 0, timerStart: started, startTime: started } }}
            />
          </State>
          <State name="in a row" width={358}>
            <ActiveWorkDayTaskButton taskId="framing" timerStart={started} />
          </State>
        </Row>
        <Row title="Chips and pickers">
          <Pickers />
        </Row>
        <Row title="History">
          <History label="With times" initial={shift} />
          <History label="Duration only" initial={day} />
        </Row>
      </AlertProvider>
    </Provider>
  );
}

function useWorkDay(initial: WorkDay) {
  const [workDay, setWorkDay] = useState(initial);
  return { t, workDay, onWorkDayUpdate: (update: Partial<WorkDay>) => setWorkDay({ ...workDay, ...update }) };
}

function Active({ initial }: { initial: WorkDay }) {
  const props = useWorkDay(initial);
  return <ActiveWorkDayTaskManager {...props} activeTask={props.workDay.activeTask} />;
}

function History({ label, initial }: { label: string; initial: WorkDay }) {
  const [visible, toggle] = useModalState();
  return (
    <>
      <ButtonSmall lightStyle label={label} onPress={toggle(true)} />
      <WorkDayTaskHistoryModal {...useWorkDay(initial)} visible={visible} onRequestClose={toggle(false)} />
    </>
  );
}

function Pickers() {
  const [ids, setIds] = useState(['framing', 'gone']);
  const [open, setOpen] = useState<'tasks' | 'groups'>();
  const close = () => setOpen(undefined);
  const toggle = (taskId: string) => setIds(toggleId(ids, taskId));
  return (
    <>
      <TasksRow tasks={ids} onRemove={toggle} style={{ width: '100%' }} />
      <ButtonSmall lightStyle label="Pick tasks" onPress={() => setOpen('tasks')} />
      <ButtonSmall lightStyle label="Pick a group" onPress={() => setOpen('groups')} />
      <SelectWorkDayTaskModalContent
        t={t}
        visible={open === 'tasks'}
        onRequestClose={close}
        selectedTasks={ids}
        onWorkDayTaskPress={({ id }) => toggle(id)}
      />
      <SelectTaskGroupModalContent
        t={t}
        visible={open === 'groups'}
        onRequestClose={close}
        onSelect={(picked) => setIds(picked.tasks)}
      />
    </>
  );
}
