import { useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import type { Employee } from '@/domain/records/people';
import {
  AvatarList,
  EditEmployeeModalManager,
  EmployeeHeader,
  EmployeeModal,
  EmployeeSelect,
  EmployeeSelectButton,
  EmployeeSimpleItem,
  RolesModal,
} from '@/features/employees/views';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { Row, State } from '../Row';

const firstNames = ['Marcus', 'Aisha', 'Ben', 'Daniel', 'Grace', 'Ines', 'Jonas', 'Priya', 'Sofia', 'Tomasz'];
const lastNames =
  'Webb Karim Okafor Cho Mensah Carvalho Berg Nair Rossi Nowak Adler Bauer Costa Diaz Evans Faro Gill Haas Ito Joly'.split(
    ' ',
  );
const people: Employee[] = lastNames
  .flatMap((last) => firstNames.map((first) => `${first} ${last}`))
  .map((name, index) => ({ id: `${index}`, name, wage: '41.50', roleId: index % 3 ? 'roofer' : 'office' }));
const ids = people.map(({ id }) => id);
const roles = { office: { id: 'office', title: 'Office' }, roofer: { id: 'roofer', title: 'Roofer' } };
const store = createStore(
  seenBy(
    'olga',
    { adminIds: ['0'] },
    {
      employees: { ...initial.employees, data: Object.fromEntries(people.map((person) => [person.id, person])) },
      roles: { ...initial.roles, data: roles },
    },
  ),
);

const SHEETS = ['Picker', 'Confirmed', 'List', 'Roles', 'Editor'] as const;

export default function Members() {
  const [open, setOpen] = useState<(typeof SHEETS)[number]>();
  const [chosen, setChosen] = useState(ids.slice(0, 3));
  const close = () => setOpen(undefined);
  const sheet = (name: typeof open) => ({ visible: open === name, onRequestClose: close });
  const pick = () => setOpen('Picker');
  return (
    <Provider store={store}>
      <AlertProvider>
        <Row title="Sheets">
          {SHEETS.map((name) => (
            <ButtonSmall key={name} lightStyle label={name} onPress={() => setOpen(name)} />
          ))}
        </Row>
        <Row title="EmployeeSelectButton">
          <State name="empty" width={300}>
            <EmployeeSelectButton onPress={pick} />
          </State>
          <State name="column" width={300}>
            <EmployeeSelectButton ids={chosen.slice(0, 3)} onPress={pick} />
          </State>
          <State name="inline" width={300}>
            <EmployeeSelectButton inline ids={ids} avatarSize={30} onPress={pick} />
          </State>
        </Row>
        <Row title="AvatarList">
          <State name="one" width={300}>
            <AvatarList userIds={['1']} />
          </State>
          <State name="all names" width={300}>
            <AvatarList userIds={ids.slice(0, 4)} avatarSize={30} showAllUserNames />
          </State>
        </Row>
        <Row title="EmployeeSimpleItem">
          <View style={{ width: 300 }}>
            <EmployeeSimpleItem employeeId="2" />
            <EmployeeSimpleItem employeeId="unknown" isLast />
          </View>
        </Row>
        <Row title="EmployeeHeader">
          <View style={{ flex: 1 }}>
            <EmployeeHeader user={people[0]} name={people[0]?.name} onPress={() => setOpen('Editor')} />
          </View>
        </Row>
        <EmployeeSelect {...sheet('Picker')} showOwner selectedIds={chosen} onSelect={setChosen} />
        <EmployeeSelect {...sheet('Confirmed')} title="Who's working?" withConfirmButton onSelect={close} />
        <EmployeeModal
          {...sheet('List')}
          title="Members"
          userIds={chosen}
          showEditButton
          onUserIdsUpdated={async (ids) => setChosen(ids)}
        />
        <RolesModal {...sheet('Roles')} selectedRoleId="office" onRoleSelect={close} />
        <EditEmployeeModalManager {...sheet('Editor')} userId="0" placement="gallery" />
      </AlertProvider>
    </Provider>
  );
}
