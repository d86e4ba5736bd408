import { useRef, useState } from 'react';
import { View } from 'react-native';
import { AnimatedCheckbox } from '@/components/inputs/AnimatedCheckbox';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Checkbox, CheckboxLabel, RadioButton, RadioLabel } from '@/components/inputs/Checkbox';
import { ColorPicker, ColorPickerModal } from '@/components/pickers/ColorPicker';
import { GridSelectComp } from '@/components/inputs/GridSelectComp';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ListSelect, ListSelectItem } from '@/components/inputs/ListSelect';
import { PickerSelectedItem } from '@/components/pickers/PickerSelectedItem';
import { QuantitySelector } from '@/components/inputs/QuantitySelector';
import type { SelectionMap } from '@/components/inputs/selectionMap';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarColors, colors } from '@/components/theme';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { t } from '@/i18n';
import { Row, State } from '../Row';

const press = () => {};

export default function Selection() {
  return (
    <>
      <Row title="Checkbox">
        <State name="rest">
          <Checkbox />
        </State>
        <State name="active">
          <Checkbox active />
        </State>
        <State name="30">
          <Checkbox active size={30} />
        </State>
      </Row>
      <Row title="RadioButton">
        <State name="rest">
          <RadioButton />
        </State>
        <State name="active">
          <RadioButton active />
        </State>
        <RadioLabel active label="Days" />
        <RadioLabel label="Hours" />
      </Row>
      <Row title="CheckboxLabel">
        <Toggle label="Clocking In" />
        <Toggle label="Paid breaks" description="Breaks count as worked time" />
        <CheckboxLabel active editable={false} label="Fixed" />
      </Row>
      <Row title="AnimatedCheckbox">
        <State name="rest">
          <AnimatedCheckbox />
        </State>
        <State name="active">
          <AnimatedCheckbox active />
        </State>
        <State name="showInactiveIcon">
          <AnimatedCheckbox showInactiveIcon />
        </State>
      </Row>
      <Row title="GridSelectComp">
        <State name="" width={358}>
          <Interests />
        </State>
      </Row>
      <Row title="ListSelect">
        <State name="multiSelect" width={358}>
          <Languages multiSelect headerTitle="Employees" />
        </State>
        <State name="one of them" width={358}>
          <Languages disableSelectAll />
        </State>
        <State name="ListSelectItem" width={300}>
          <ListSelectItem title="nora@larkfield.example" enabled onPress={press} lastItem />
        </State>
      </Row>
      <Row title="QuantitySelector">
        <Quantity />
      </Row>
      <Row title="PickerSelectedItem">
        <PickerSelectedItem label="Alder Pharmacy" onPress={press} t={t} />
        <State name="" width={220}>
          <PickerSelectedItem
            label="Quay Market Hall, north wing, second floor, behind the stairs"
            onPress={press}
            t={t}
          />
        </State>
      </Row>
      <Row title="ColorPicker">
        <State name="" width={358}>
          <ColorPicker employeeColor={avatarColors[3]} onColorChange={press} />
        </State>
        <State name="">
          <Colour />
        </State>
      </Row>
    </>
  );
}

function Toggle(props: { label: string; description?: string }) {
  const [active, setActive] = useState(true);
  return <CheckboxLabel {...props} active={active} onPress={() => setActive(!active)} />;
}

const interests = [
  { id: 'schedules', icon: SvgIds.schedules, title: 'Schedules' },
  { id: 'jobs', icon: SvgIds.job, title: 'Jobs' },
  { id: 'chat', icon: SvgIds.chat, title: 'Chat' },
];

function Interests() {
  const [selected, setSelected] = useState(['jobs']);
  return (
    <GridSelectComp
      data={interests}
      selected={selected}
      onPress={(id) => setSelected((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]))}
      renderItem={({ item }) => (
        <View style={{ alignItems: 'center', gap: 8 }}>
          <Icon svgId={item.icon} size={48} tint={colors.highlight} />
          <Text style={AppTheme.subtitle}>{item.title}</Text>
        </View>
      )}
    />
  );
}

function Languages(props: { multiSelect?: boolean; headerTitle?: string; disableSelectAll?: boolean }) {
  const [data, setData] = useState<SelectionMap>({ English: true, Deutsch: false, العربية: false });
  return (
    <View style={AppTheme.borderLight}>
      <ListSelect {...props} data={data} onSelect={setData} renderInner={({ item }) => <Text>{item}</Text>} />
    </View>
  );
}

function Quantity() {
  const [value, setValue] = useState(8);
  return <QuantitySelector text={value} onChange={setValue} />;
}

function Colour() {
  const modal = useRef<ModalHandle>(null);
  const [color, setColor] = useState<string>(avatarColors[0]);
  return (
    <>
      <ButtonSmall label="ColorPickerModal" onPress={() => modal.current?.open()} style={{ backgroundColor: color }} />
      <ColorPickerModal
        ref={modal}
        employeeColor={color}
        onColorChange={(next) => {
          setColor(next);
          modal.current?.close();
        }}
      />
    </>
  );
}
