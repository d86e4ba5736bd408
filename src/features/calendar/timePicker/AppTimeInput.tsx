/*
 * Joins a field that shows a time to the picker that a press on it opens. The only state here is
 * whether the picker is visible. A confirmed time goes out through `onChangeTime`, and the field
 * shows it once the owner hands it back as `time`.
 */
import type { ReactNode } from 'react';
import { useModalState } from '@/components/hooks/hooks';
import { ModalTextInput, type ModalTextInputProps } from '@/components/inputs/ModalTextInput';
import type { DateInput, OffsetTime } from '@/domain/dates/dates';
import { formatTime } from '@/domain/dates/localizedDates';
import type { Lookup } from '@/i18n';
import { TimeSelectModal, type TimeSelectModalProps } from './TimeSelectModal';

interface AppTimeInputProps {
  time?: DateInput | null;
  /** Of the field and of the picker. */
  title?: string;
  onChangeTime?: (time: OffsetTime) => void;
  modalProps?: Omit<TimeSelectModalProps, 'date' | 'visible' | 'onRequestClose' | 'setTime' | 'title' | 't'>;
  inputProps?: ModalTextInputProps;
  /**
   * Takes the place of the standard field, so `inputProps` and the placeholder made from `title`
   * have no effect then.
   */
  renderInput?: (field: { onPress: () => void; value: string }) => ReactNode;
  t?: Lookup;
}

/** A field that shows a time and opens the time picker. */
export function AppTimeInput(props: AppTimeInputProps) {
  const { time, title, onChangeTime, modalProps, inputProps, renderInput, t } = props;
  const [visible, toggle] = useModalState();
  // Spread after `inputProps`, so this `onPress` and `value` win over any given there.
  const field = { onPress: toggle(true), value: formatTime(time) };
  return (
    <>
      {renderInput ? renderInput(field) : <ModalTextInput {...inputProps} {...field} placeholder={title} />}
      <TimeSelectModal
        {...modalProps}
        date={time}
        visible={visible}
        onRequestClose={toggle(false)}
        setTime={onChangeTime}
        title={title}
        t={t}
      />
    </>
  );
}
