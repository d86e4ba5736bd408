/*
 * Composes an email and has the server send it to all, active or inactive companies. The fields
 * and the chosen group are local state, and the modal only changes the group. Sending goes through
 * useWrite, which supplies the button's loading state and takes the function that words a failure.
 * A tick below the button confirms the last send.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useWrite } from '@/components/dialogs/useWrite';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { TextInput } from '@/components/inputs/TextInput';
import { CardPage } from '@/components/screen/CardPage';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { extractError } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { explain } from '../failures';
import { emailCompanies, type SendOption } from '../operations/companies';
import { AppSelectModal } from './email/AppSelectModal';

/**
 * The order here is the order in the picker.
 */
const SEND_OPTIONS: readonly SendOption[] = ['all', 'active', 'inactive'];
/**
 * Builds the translation key from the option: 'active' gives 'email:active_companies'. A new
 * option needs a text under such a key.
 */
const labelOf = (option: SendOption) => t(`email:${option}_companies`);

/** What the header and the other rows need of the window's height. */
const OTHER_ROWS = 480;
/**
 * Keeps the message field usable in a low window. At a height of 900 the field gets 900 - 480 =
 * 420; at 560 the difference is only 80, so it gets 100.
 */
const LEAST_MESSAGE_HEIGHT = 100;

/** One message to the owners of a group of companies. */
export function DeveloperEmailScreen() {
  const { height } = useDimensions();
  const [subject, setSubject] = useState('');
  const [message, setMessage] = useState('');
  const [sendOption, setSendOption] = useState<SendOption>('all');
  const [isPicking, setPicking] = useState(false);
  const [isSent, setSent] = useState(false);
  const { busy, write } = useWrite();

  const send = async () => {
    // Takes away the tick of an earlier message, which would otherwise seem to confirm this one
    // while it is being sent.
    setSent(false);
    const sent = await write(() => emailCompanies(subject.trim(), message.trim(), sendOption), { failure });
    // An undefined result from write leaves the tick hidden.
    setSent(sent !== undefined);
  };

  return (
    <CardPage style={styles.page}>
      <View style={styles.field}>
        <Text style={AppTheme.inputHeader}>{t('email:subject')}</Text>
        <TextInput aria-label={t('email:subject')} value={subject} onChangeText={setSubject} style={AppTheme.input} />
      </View>
      <View style={styles.field}>
        <Text style={AppTheme.inputHeader}>{t('email:message')}</Text>
        <TextInput
          multiline
          aria-label={t('email:message')}
          value={message}
          onChangeText={setMessage}
          style={[
            AppTheme.input,
            AppTheme.multiLineInput,
            { height: Math.max(height - OTHER_ROWS, LEAST_MESSAGE_HEIGHT) },
          ]}
        />
      </View>
      <RowSurface onPress={() => setPicking(true)} style={AppTheme.inputView}>
        <Text style={AppTheme.textMedium}>{labelOf(sendOption)}</Text>
        <Icon svgId={SvgIds.arrowDown} size={iconSize('sm')} tint={colors.textMeta} />
      </RowSurface>
      <AppButton highlighted title={t('email:send')} loading={busy} onPress={() => void send()} />
      <View role="status" style={styles.status}>
        {isSent && (
          <View role="img" aria-label="Sent">
            <Icon svgId={SvgIds.check} size={iconSize('md')} tint={colors.green} />
          </View>
        )}
      </View>
      <AppSelectModal
        label="Recipients"
        visible={isPicking}
        onRequestClose={() => setPicking(false)}
        options={SEND_OPTIONS.map((value) => ({
          value,
          text: labelOf(value),
          selected: value === sendOption,
          // Changes the group only; nothing is sent until the button is pressed.
          onPress: () => setSendOption(value),
        }))}
      />
    </CardPage>
  );
}

/**
 * A refusal gets its own sentence; for any other failure the developer sees the raw details. An
 * Error whose cause is 500 adds "status":500 to the text, while an undefined status is left out by
 * JSON.stringify.
 */
function failure(error: unknown) {
  const details = { error: extractError(error), status: error instanceof Error ? error.cause : undefined };
  return { title: 'Failed', message: explain(error, JSON.stringify(details)) };
}

/**
 * The status row has a fixed height equal to the icon's, so the page does not grow when the tick
 * appears.
 */
const styles = StyleSheet.create({
  page: { padding: spacing('lg'), gap: spacing('lg') },
  field: { gap: spacing('xs') },
  status: { height: iconSize('md'), alignItems: 'flex-start' },
});
