import { type ReactNode, useState } from 'react';
import { AppDropdown } from '@/components/pickers/AppDropdown';
import { AppPicker as Wheel } from '@/components/pickers/AppPicker.tsx';
import { AppPicker } from '@/components/pickers/AppPicker';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput, type ModalTextInputProps } from '@/components/inputs/ModalTextInput';
import { NumericTextInput } from '@/components/inputs/NumericTextInput';
import { SearchBar } from '@/components/inputs/SearchBar';
import { AppTheme } from '@/components/theme';
import { ToastProvider } from '@/components/feedback/toast';
import { t } from '@/i18n';
import { Row, State } from '../Row';

const press = () => {};
const WIDTH = 220;

const note =
  'Bring the long ladder and the spare keys. The alarm is off until eight, the caretaker opens at the back. ';

export default function Inputs() {
  return (
    <ToastProvider>
      <Row title="ModalTextInput">
        <Field name="rest" svgId={SvgIds.job} placeholder="Job" />
        <Field name="filled" svgId={SvgIds.job} placeholder="Job" defaultValue="Workshop" />
        <Field name="focused" svgId={SvgIds.job} placeholder="Job" defaultValue="Workshop" autoFocus />
        <Field name="error" svgId={SvgIds.job} placeholder="Job" error errorMessage="Name this job" />
        <Field name="without icon" placeholder="Job" defaultValue="Workshop" />
      </Row>
      <Row title="ModalTextInput, variants">
        <Field
          name="opens something"
          svgId={SvgIds.calendar}
          placeholder="Date"
          value="Thursday, Mar 12, 2026"
          onPress={press}
        />
        <Field name="opens something, empty" svgId={SvgIds.clock} placeholder="Start time" onPress={press} />
        <Field name="numberInput" svgId={SvgIds.coffee} placeholder="Minutes on break" numberInput defaultValue="30" />
        <Field
          name="secureTextEntry"
          svgId={SvgIds.lock}
          placeholder="Password"
          secureTextEntry
          defaultValue="password"
        />
        <Field name="several lines" svgId={SvgIds.note} placeholder="Notes" multiline defaultValue={note} />
        <Field name="more than fits" svgId={SvgIds.note} placeholder="Notes" multiline defaultValue={note.repeat(3)} />
      </Row>
      <Row title="SearchBar">
        <State name="empty" width={300}>
          <SearchBar value="" onChangeText={press} t={t} />
        </State>
        <State name="filled" width={300}>
          <Search />
        </State>
      </Row>
      <Row title="NumericTextInput">
        <State name="rest" width={100}>
          <NumericTextInput defaultValue="7.5" accessibilityLabel="Hours" style={AppTheme.input} />
        </State>
      </Row>
      <Row title="AppPicker">
        <State name="browser">
          <Day>{(value, choose) => <AppPicker items={days} selectedValue={value} onValueChange={choose} />}</Day>
        </State>
        <State name="phone">
          <Day>{(value, choose) => <Wheel items={days} selectedValue={value} onValueChange={choose} />}</Day>
        </State>
      </Row>
      <Row title="AppDropdown">
        <State name="several" width={WIDTH}>
          <Delivery />
        </State>
        <State name="singleSelect" width={WIDTH}>
          <Delivery singleSelect />
        </State>
      </Row>
    </ToastProvider>
  );
}

function Field({ name, defaultValue, ...props }: ModalTextInputProps & { name: string }) {
  const [value, setValue] = useState(props.value ?? defaultValue);
  return (
    <State name={name} width={WIDTH}>
      <ModalTextInput {...props} value={value} onChangeText={setValue} />
    </State>
  );
}

function Search() {
  const [value, setValue] = useState('Alder');
  return <SearchBar value={value} onChangeText={setValue} t={t} />;
}

const days = Array.from({ length: 28 }, (_, index) => ({ label: `Day ${index + 1}`, value: index + 1 }));

function Day({ children }: { children: (value: number, choose: (value: number) => void) => ReactNode }) {
  const [value, setValue] = useState(15);
  return children(value, setValue);
}

const deliveries = ['Email to client', 'Email to me', 'Download', 'Print', 'Share link'].map((label, value) => ({
  label,
  value,
}));

function Delivery({ singleSelect }: { singleSelect?: boolean }) {
  const [values, setValues] = useState<number[]>([]);
  return (
    <AppDropdown
      items={deliveries}
      selectedValues={values}
      onSelect={(next) => setValues(singleSelect ? next.slice(-1) : next)}
      singleSelect={singleSelect}
      icon={SvgIds.send}
    />
  );
}
