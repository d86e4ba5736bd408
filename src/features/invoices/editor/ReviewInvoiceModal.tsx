/*
 * Asks whether an invoice is mailed or only saved, then shows the sending, the success or the
 * failure in the same box. The state lives in `editing`: the `review` prop is its snapshot for
 * drawing, and choices go back through `setEmailToClient`. Confirming runs the function from
 * `useSend`, which waits for the outcome and turns it into an alert if the box has been closed by
 * then. The wording of failures and missed changes is shared, so the box and the alert agree.
 */
import { useEffect, useRef } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { EmailLottie, type EmailLottieHandle } from '@/components/animations/EmailLottie';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useIsOpen } from '@/components/dialogs/withFreshStart';
import { FilesHost } from '@/components/hosts/filesHost';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { AppDropdown } from '@/components/pickers/AppDropdown';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { isPriced } from '@/domain/invoices/sums';
import { presentAlert } from '@/domain/platform/alerts';
import { isMailAddress } from '@/domain/platform/links';
import type { Client } from '@/domain/records/client';
import type { ServerFileResult } from '@/domain/records/file';
import type { Invoice } from '@/domain/records/invoice';
import { useFileTransfer } from '@/components/media/useFileTransfer';
import { t } from '@/i18n';
import { askedForProof } from '@/services/server/proofOfAddress';
import { formatTotal } from '../list/rowParts';
import { describeNews } from '../news';
import type { InvoiceEditing, InvoiceSendState } from '../operations/editInvoice';

interface ReviewProps {
  visible: boolean;
  onRequestClose: () => void;
  invoice: Invoice;
  /**
   * Without one there is nothing to send: the box then holds only the request for an email, and no
   * button to confirm.
   */
  client?: Client;
  currencyCode?: string;
  /**
   * Its `state` picks what is drawn: the question for idle, progress for loading, the result for
   * success, and another try for error.
   */
  review: InvoiceSendState;
  /** By somebody else, while it was edited here. */
  isDeleted: boolean;
  editing: InvoiceEditing;
}

/**
 * Used both when there is no client and when the client's address is blank.
 */
const ASK_FOR_EMAIL = 'Enter an email for your client before sending this invoice.';

/**
 * The values are compared as text in `chooseDelivery` and in the selected value, so they have to
 * change together.
 */
const DELIVERIES = [
  { label: 'Email invoice to client', value: 'email' },
  { label: 'Do not email client', value: 'no-email' },
];

/** Asks how the invoice is delivered, and follows it on its way. */
export function ReviewInvoiceModal(props: ReviewProps) {
  const { visible, onRequestClose, client, review, editing } = props;
  // Created here and not in the content, so that it follows `visible` and outlives the content
  // when the box closes.
  const send = useSend(visible, editing);
  const title = t(client ? 'common:review_invoice' : 'invoices:send');
  return (
    <AppCenterModal
      // The second click of a double one lands beside the box, which is lower by then.
      tapToDismiss={review.state === 'idle'}
      visible={visible}
      onRequestClose={onRequestClose}
      onDismiss={editing.closeReview}
      headerComponent={() => <ModalTitleHeader title={title} onRequestClose={onRequestClose} />}
      containerStyle={styles.box}
    >
      <FilesHost>
        <View style={AppTheme.section}>
          {client ? <Review {...props} send={send} /> : <Text>{ASK_FOR_EMAIL}</Text>}
        </View>
      </FilesHost>
    </AppCenterModal>
  );
}

/** What comes of it shows in the review. Once that is closed, perhaps with the invoice, what is not as meant is told. */
function useSend(visible: boolean, editing: InvoiceEditing) {
  const alert = useAlert();
  // A function, not a flag: it is asked after the wait, when the `visible` of the render that
  // started the sending may be out of date.
  const isOpen = useIsOpen(visible);
  return async () => {
    await editing.send();
    // Read afresh after the wait, since the props this function was created with still describe
    // the time before it.
    const { review, problem } = editing.getState();
    // While the box is open it shows the outcome itself, and an alert would say it twice.
    if (isOpen()) return;
    const { state, news, emailToClient } = review;
    const missed = describeMissed(review);
    if (state === 'error') {
      presentAlert(
        alert,
        t('errors:common_title'),
        describeFailure(review, problem === 'deleted', t('common:review_invoice')),
        t,
      );
    }
    // A success with nothing missed passes in silence. Only changes that are not in the sent or
    // saved invoice are worth an alert.
    if (state === 'success' && missed) {
      presentAlert(alert, describeSuccess(review), missed, t);
      editing.closeReview();
    }
    // Back to idle with news means that the sending was held back by a change from elsewhere. The
    // last word depends on the delivery: "sent" with mail, "saved" without.
    if (state === 'idle' && news) {
      const outcome = `Yours was not ${emailToClient ? 'sent' : 'saved'}: review it again.`;
      presentAlert(alert, t('common:review_invoice'), `${describeNews(news)} ${outcome}`, t);
    }
  };
}

/** `again` is the button that leads to the next try. */
function describeFailure(review: InvoiceSendState, isDeleted: boolean, again: string): string {
  // With mail chosen, a `file` tells that the mail is out and only the saving was left. A failure
  // without a file is thus a problem "sending", one with a file a problem "saving". A deleted
  // record comes first, because trying again would not help there, and it still mentions a mail
  // that has gone out.
  const { error, emailToClient, email, file } = review;
  const isMailed = emailToClient && file;
  if (isDeleted) return t('errors:record_deleted_message') + (isMailed ? ` It had already been sent to ${email}.` : '');
  const problem = `There was a problem ${emailToClient && !file ? 'sending' : 'saving'} your invoice.`;
  // An error that asks for proof has its own message, which names the button in `again`. Any other
  // error falls back to the general sentence.
  return askedForProof(error, 'invoice', again)?.message ?? problem;
}

const describeSuccess = ({ emailToClient, email }: InvoiceSendState) =>
  emailToClient ? t('invoices:send_success_title', { email }) : t('invoices:saved');

/** Changes that came too late for what has gone out. */
const describeMissed = ({ news, isEdited }: InvoiceSendState) =>
  [news && describeNews(news), isEdited && 'What you have changed since is not in it yet.'].filter(Boolean).join(' ');

interface SendingProps extends ReviewProps {
  /**
   * The function from `useSend`, not `editing.send`: calling the latter directly would leave a
   * closed box without its alert.
   */
  send: () => void;
}

function Review(props: SendingProps) {
  const { state, file, emailToClient, email } = props.review;
  const missed = describeMissed(props.review);
  const { width } = useDimensions();
  const animation = useRef<EmailLottieHandle>(null);
  // The animation is driven by calls through its handle, so it has to follow the state in an
  // effect. Idle and error both reset it, which also clears a loading animation after a failure.
  useEffect(() => {
    if (state === 'loading') animation.current?.playLoading();
    else if (state === 'success') animation.current?.playSuccess();
    else animation.current?.reset();
  }, [state]);

  // Loading has two stages when mail is chosen: it reads as sending until there is a file, then as
  // saving. Without mail it is saving throughout.
  const progress = emailToClient && !file ? t('invoices:send_loading_title', { email }) : t('invoices:saving');
  return (
    <>
      {state === 'error' && (
        <View style={styles.stack}>
          <Icon svgId={SvgIds.info} size={50} tint={colors.red} />
          <Text role="alert" style={styles.status}>
            {describeFailure(props.review, props.isDeleted, t('common:try_again'))}
          </Text>
          <AppButton highlighted title={t('common:try_again')} onPress={props.send} />
        </View>
      )}
      {state === 'idle' && <Question {...props} />}
      <EmailLottie ref={animation} size={Math.min(225, 0.7 * width)} />
      {(state === 'loading' || state === 'success') && (
        <View style={styles.stack}>
          <Text role="status" style={styles.status}>
            {state === 'success' ? describeSuccess(props.review) : progress}
          </Text>
          {state === 'success' && missed && (
            <Text role="alert" style={AppTheme.centerText}>
              {missed}
            </Text>
          )}
          {state === 'success' && file && <FileButton file={file} />}
        </View>
      )}
    </>
  );
}

function Question({ invoice, client, currencyCode, review, editing, send, onRequestClose }: SendingProps) {
  const { emailToClient } = review;
  const total = formatTotal(invoice, currencyCode);
  const question = emailToClient ? `Send invoice for ${total} to client?` : `Save invoice for ${total}?`;
  // Trimmed, so an address of blanks counts as missing and is answered with the request for one,
  // not with the message about a wrong address.
  const email = client?.email?.trim() ?? '';
  // The first line without a price is enough, as the message names one line at a time.
  const unpriced = invoice.lineItems?.find((item) => !isPriced(item));
  // A missing price comes before the address, and the address matters only if mail is chosen. With
  // "ruth@clients" and all lines priced this is the message about a wrong address; with mail off
  // it is false, so the question shows and the button works.
  const obstacle = unpriced
    ? `Enter a subtotal for "${unpriced.description}" before ${emailToClient ? 'sending' : 'saving'} this invoice.`
    : emailToClient && !isMailAddress(email) && (email ? t('invoices:wrong_email', { email }) : ASK_FOR_EMAIL);
  const chooseDelivery = (values: string[]) => {
    // The new choice comes last. Pressing the held one again would take it away.
    const chosen = values.at(-1);
    // An empty list leaves `chosen` undefined, and the delivery stays as it was.
    if (chosen) editing.setEmailToClient(chosen === 'email');
  };
  return (
    <View style={styles.stack}>
      <View style={styles.delivery}>
        <Text style={AppTheme.inputHeader}>{t('common:delivery')}</Text>
        <AppDropdown
          singleSelect
          icon={SvgIds.mail}
          placeholder={t('common:delivery')}
          items={DELIVERIES}
          selectedValues={[emailToClient ? 'email' : 'no-email']}
          onSelect={chooseDelivery}
        />
      </View>
      {review.news && <Text role="alert">{describeNews(review.news)}</Text>}
      <Text style={AppTheme.subtitleMedium}>{obstacle || question}</Text>
      <ConfirmCancelButtons
        cancelTitle={t('common:continue_editing')}
        confirmTitle={t(emailToClient ? 'invoices:send' : 'invoices:save')}
        confirmDisabled={Boolean(obstacle)}
        onCancel={onRequestClose}
        onConfirm={send}
      />
    </View>
  );
}

/**
 * The title differs because a browser downloads the file where a device shares it. The promise of
 * `deliver` is dropped on purpose with `void`, as nothing here waits for it.
 */
function FileButton({ file }: { file: ServerFileResult }) {
  const { deliver } = useFileTransfer();
  const title = t(Platform.OS === 'web' ? 'common:download_file' : 'common:share_file');
  return <AppButton highlighted title={title} onPress={() => void deliver(file)} />;
}

const styles = StyleSheet.create({
  box: { maxWidth: 480 },
  stack: { gap: spacing('lg') },
  delivery: { gap: spacing('xs') },
  status: { ...AppTheme.subtitleMedium, ...AppTheme.centerText },
});
