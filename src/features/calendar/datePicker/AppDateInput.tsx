import type { ReactNode } from 'react';
import { useModalState } from '@/components/hooks/hooks';
import { ModalTextInput, type ModalTextInputProps } from '@/components/inputs/ModalTextInput';
import type { DateInput, Dayjs } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { DateSelectModal, type DateSelectSettings } from './DateSelectModal';
import { toDateValue } from './dateValue';

type AppDateInputProps = {
  date?: DateInput | null;
  /** Where the picker starts while there is no date. */
  initialDate?: DateInput | null;
  title?: string;
  /** Reads a text and writes the field. */
  dateFormat?: string;
  inputProps?: ModalTextInputProps;
  modalProps?: DateSelectSettings;
  renderInput?: (field: { placeholder?: string; onPress: () => void; value: string }) => ReactNode;
} & (
  | { formatted: true; onChangeDate?: (day: string) => void }
  | { formatted?: false; onChangeDate?: (date: Dayjs) => void }
);

/** A field that shows a day and opens the month calendar. */
export function AppDateInput(props: AppDateInputProps) {
  const { initialDate, title, dateFormat, inputProps, modalProps, renderInput } = props;
  const [visible, toggle] = useModalState();
  const date = props.date ? readDate(props.date, dateFormat) : undefined;
  const field = { placeholder: title, onPress: toggle(true), value: date?.format(dateFormat ?? 'MMM Do') ?? '' };
  const modal = { ...modalProps, visible, date: date ?? initialDate, onClose: toggle(false) };
  return (
    <>
      {renderInput ? renderInput(field) : <ModalTextInput {...inputProps} {...field} />}
      {props.formatted ? (
        <DateSelectModal {...modal} formatted setDate={props.onChangeDate} />
      ) : (
        <DateSelectModal {...modal} setDate={props.onChangeDate} />
      )}
    </>
  );
}

/** The picker answers in "YYYY-MM-DD" whatever the field's format is, so that is read too. */
const readDate = (date: DateInput, format?: string): Dayjs =>
  toDateValue(date, localizedMoment(date, format).isValid() ? format : undefined);
