import { BottomSheetView } from '@gorhom/bottom-sheet';
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { BottomSheetCloseButton } from '@/components/sheets/BottomSheetCloseButton';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsList } from '@/components/pickers/OptionsList';
import { OptionsModal } from '@/components/pickers/OptionsModal';
// The phones' files: the browser would take those beside them.
import { SheetHost } from '@/components/dialogs/SheetHost.tsx';
import { SheetModal } from '@/components/sheets/SheetModal.tsx';
import type { SheetModalProps } from '@/components/sheets/sheetModalProps';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { Row, State } from '../Row';

const press = () => {};

const workDay: OptionsModalOption[] = [
  { value: 'edit', text: 'Edit Work Day', icon: SvgIds.edit, onPress: press },
  { value: 'notes', text: 'View Notes', icon: SvgIds.note, onPress: press },
  { value: 'employee', text: 'Go to Employee', icon: SvgIds.employee, onPress: press },
  { value: 'job', text: 'Go to Job', icon: SvgIds.job, onPress: press },
  { value: 'tasks', text: 'View Tasks', icon: SvgIds.task, onPress: press },
  { value: 'history', text: 'Edit history', icon: SvgIds.history, onPress: press },
];

const states: OptionsModalOption[] = [
  { value: 1, text: 'Rest', icon: SvgIds.job },
  { value: 2, text: 'Destructive', icon: SvgIds.trash, destructive: true },
  { value: 3, text: 'Disabled', icon: SvgIds.lock, disabled: true },
  { value: 4, text: 'Disabled and destructive', icon: SvgIds.trash, disabled: true, destructive: true },
  { value: 5, text: 'Loading', icon: SvgIds.download, loading: true },
  { value: 6, text: 'Eine sehr lange Beschriftung, die endet', icon: SvgIds.note, description: 'Mar 1 - Mar 15' },
];

const ranges: OptionsModalOption[] = [
  { value: 'week', text: 'This week', description: 'Mar 9 - Mar 15', selected: true },
  { value: 'period', text: 'This pay period', description: 'Mar 1 - Mar 15' },
  { value: 'month', text: 'This month', description: 'Mar 1 - Mar 31' },
];

/** Sheets as phones show them, and the browser's menus. */
export default function Sheets() {
  return (
    <>
      <Row title="OptionItem">
        <State name="states" width={358}>
          <View style={styles.list}>
            <OptionsList options={states} />
          </View>
        </State>
        <State name="to choose from" width={358}>
          <View style={styles.list}>
            <OptionsList title="Date range" description="Of the totals below" options={ranges} />
          </View>
        </State>
      </Row>
      <Row title="OptionsModal">
        <Menu label="Menu" options={workDay} />
        <Menu
          label="Long menu"
          options={Array.from({ length: 30 }, (_, index) => ({ value: index, text: `Row ${index + 1}` }))}
        />
      </Row>
      <Row title="SheetModal">
        <Phone>
          <Sheet label="Options sheet" snapPoints={undefined} enableDynamicSizing>
            <BottomSheetView style={{ paddingVertical: spacing('md') }}>
              <OptionsList options={workDay} />
            </BottomSheetView>
          </Sheet>
          <Sheet
            label="Snapping sheet"
            isSnapping
            headerComponent={() => <ModalTitleHeader isSnapping title="Terms of Use" onRequestClose={press} />}
          >
            <Text style={{ padding: spacing('lg') }}>It stands at two heights.</Text>
          </Sheet>
          <Sheet
            label="Full sheet"
            headerComponent={() => <ModalTitleHeader title="Add Timesheet" onRequestClose={press} />}
          >
            <Text style={{ padding: spacing('lg') }}>It fills the screen.</Text>
          </Sheet>
        </Phone>
      </Row>
      <Row title="ModalTitleHeader">
        <State name="rest" width={358}>
          <View style={styles.header}>
            <ModalTitleHeader title="Add Timesheet" onRequestClose={press} />
          </View>
        </State>
        <State name="with a button" width={358}>
          <View style={styles.header}>
            <ModalTitleHeader
              title="Arbeitszeitnachweise bearbeiten"
              HeaderRight={<ButtonSmall label="Save" onPress={press} />}
              onRequestClose={press}
            />
          </View>
        </State>
      </Row>
      <Row title="BottomSheetCloseButton" background={colors.bg}>
        <State name="rest" width={358}>
          <BottomSheetCloseButton title="Close" onPress={press} />
        </State>
      </Row>
    </>
  );
}

const Phone = ({ children }: { children: ReactNode }) => (
  <View style={styles.phone}>
    <SheetHost>
      <View style={styles.screen}>{children}</View>
    </SheetHost>
  </View>
);

function Menu({ label, options }: { label: string; options: OptionsModalOption[] }) {
  const [visible, toggle] = useModalState();
  return (
    <>
      <ButtonSmall lightStyle label={label} onPress={toggle(true)} />
      <OptionsModal visible={visible} onRequestClose={toggle(false)} options={options} />
    </>
  );
}

function Sheet({
  label,
  children,
  ...sheet
}: Omit<SheetModalProps, 'visible'> & { label: string; children: ReactNode }) {
  const [visible, toggle] = useModalState();
  // Bundled for the browser a sheet does not tell that it has closed; drawn again it shows again.
  const [, setOpenings] = useState(0);
  const open = () => {
    setOpenings((count) => count + 1);
    toggle(true)();
  };
  return (
    <>
      <ButtonSmall label={label} onPress={open} />
      <SheetModal {...sheet} visible={visible} onRequestClose={toggle(false)}>
        {children}
      </SheetModal>
    </>
  );
}

const styles = {
  list: { ...AppTheme.borderLight, borderRadius: 12, overflow: 'hidden', paddingVertical: 6 },
  phone: { ...AppTheme.borderLight, width: 358, height: 600, borderRadius: 24, overflow: 'hidden' },
  screen: { alignItems: 'flex-start', gap: spacing('md'), padding: spacing('lg') },
  header: { ...AppTheme.borderLight, height: 60 },
} as const;
