import { useEffect, useState } from 'react';
import { Platform, StyleSheet, type TextInput, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface LunchTimeModalProps {
  visible: boolean;
  lunchTime?: string | null;
  /** Stands above the field. */
  message?: string;
  onSubmit: (minutes: string) => void;
  onClose: () => void;
}

const isWeb = Platform.OS === 'web';
/** Android ignores a focus that comes while a window opens. */
const FOCUS_DELAY = Platform.OS === 'android' ? 100 : 0;

/** Asks for the minutes of break. */
export const LunchTimeModal = withFreshStart(function LunchTime({
  visible,
  lunchTime,
  message,
  onSubmit,
  onClose,
}: LunchTimeModalProps) {
  const [text, setText] = useState(lunchTime === '0' ? '' : (lunchTime ?? ''));
  const [error, setError] = useState(false);
  const [field, setField] = useState<TextInput | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => field?.focus(), FOCUS_DELAY);
    return () => clearTimeout(timer);
  }, [field]);
  const submit = () => (parseFloat(text) >= 0 ? onSubmit(text) : setError(true));

  return (
    <AppCenterModal
      keyboardAware
      visible={visible}
      onRequestClose={onClose}
      tapToDismiss={!isWeb}
      label={t('work_day:break')}
      headerComponent={
        isWeb ? () => <ModalTitleHeader title={t('work_day:break')} onRequestClose={onClose} /> : undefined
      }
      containerStyle={styles.box}
    >
      <View style={styles.content}>
        {!!message && <Text style={AppTheme.textMeta}>{message}</Text>}
        <ModalTextInput
          numberInput="minutes"
          disableDone
          innerRef={setField}
          svgId={SvgIds.coffee}
          placeholder={t('work_day:break')}
          keyboardType="number-pad"
          maxLength={5}
          autoCorrect={false}
          value={text}
          error={error}
          onChangeText={(typed) => {
            setText(typed);
            setError(false);
          }}
          onSubmitEditing={submit}
          RightComponent={
            <Text style={AppTheme.textMeta}>{t(isWeb ? 'common:minutes' : 'common:minute_abbreviation')}</Text>
          }
        />
        <AppButton highlighted title={t('common:submit')} onPress={submit} />
      </View>
    </AppCenterModal>
  );
});

const styles = StyleSheet.create({
  box: { maxWidth: 320 },
  content: { gap: spacing('xl'), padding: spacing('lg'), paddingTop: spacing('sm') },
});
