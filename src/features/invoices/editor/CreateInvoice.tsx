import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { useModalState, useOnChange } from '@/components/hooks/hooks';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { AppHeader } from '@/components/screen/AppHeader';
import { HeaderBackButton } from '@/components/screen/HeaderBackButton';
import { useAskToLeave } from '@/components/screen/useAskToLeave';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { describeNews } from '../news';
import { InvoicePreview } from './InvoicePreview';
import { ManageInvoice } from './ManageInvoice';
import { ReviewInvoiceModal } from './ReviewInvoiceModal';
import { type InvoiceStart, useInvoiceEditor } from './useInvoiceEditor';

interface CreateInvoiceProps extends InvoiceStart {
  title: string;
  /** A new invoice is stored for the first time. */
  onStarted: (id: string) => void;
}

const WARNINGS = {
  deleted: 'errors:record_deleted_message',
  failed: 'invoices:not_saved',
  noClient: 'invoices:choose_client',
} as const;

const PREVIEW_MIN_WIDTH = 1200;
const LONG_LABEL_MIN_WIDTH = 800;

/** The editor, with the printed page beside it in a wide window. */
export function CreateInvoice({ title, onStarted, ...start }: CreateInvoiceProps) {
  const { editing, invoice, isStored, client, problem, review, forms, sections } = useInvoiceEditor(start);
  const { currencyCode } = useAppSelector(getCompany);
  const { width, webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const alert = useAlert();
  const navigation = useNavigation();
  const { busy, write } = useWrite();
  const [showsPreview, setShowsPreview] = useState(true);
  const [reviewing, toggleReviewing] = useModalState();
  const isWide = width > PREVIEW_MIN_WIDTH;
  const warning = problem ?? (!invoice.client && invoice.lineItems?.length ? 'noClient' : undefined);
  const showsNews = Boolean(review.news) && !reviewing;

  // What was deleted has nothing to save.
  const unsaved = warning !== 'deleted' ? warning : undefined;
  const typed = warning !== 'deleted' ? forms.filter(({ isChanged }) => isChanged) : [];
  const askToLeave = (goBack: () => void) => {
    const saveAndLeave = async () => {
      if (!typed.every(({ finish }) => finish())) return;
      // Without a client only the own details are kept, for the next invoice.
      const isKept = !invoice.client || (await write(editing.save));
      if (isKept && navigation.isFocused()) goBack();
    };
    const answers = unsaved
      ? [{ text: t('common:leave'), onPress: goBack }]
      : [
          { text: t('common:save'), onPress: () => void saveAndLeave() },
          { text: t('common:dont_save'), onPress: goBack },
        ];
    alert(t('common:unsaved_changes_title'), t(unsaved ? WARNINGS[unsaved] : 'common:unsaved_changes_message'), [
      ...answers,
      { text: t('common:cancel'), style: 'cancel' },
    ]);
  };
  const { leave, canGoBack } = useAskToLeave(() => unsaved !== undefined || typed.length > 0, askToLeave);

  useOnChange(isStored, () => {
    if (!start.invoiceData) onStarted(invoice.id);
  });

  // What was typed and not saved yet must not be missing from the mail.
  const startReview = async () => {
    if (!forms.every(({ finish }) => finish())) return;
    if (await write(editing.save)) toggleReviewing(true)();
  };
  const actions = (
    <View style={[AppTheme.row, styles.actions]}>
      {isWide && (
        <ButtonSmall
          label={t(showsPreview ? 'common:hide_preview' : 'common:show_preview')}
          onPress={() => setShowsPreview(!showsPreview)}
          style={styles.onInk}
        />
      )}
      <ButtonSmall
        label={t(width > LONG_LABEL_MIN_WIDTH ? 'common:review_invoice' : 'common:review')}
        disabled={!client}
        loading={busy}
        onPress={startReview}
      />
    </View>
  );
  return (
    <View style={AppTheme.screenContainer}>
      <AppHeader title={title} headerLeft={canGoBack && <HeaderBackButton onPress={leave} />} headerRight={actions} />
      <View style={styles.panes}>
        <KeyboardScrollView
          style={AppTheme.flex}
          contentContainerStyle={[webLayout ? styles.widePage : styles.page, { paddingBottom: bottom + spacing('xl') }]}
        >
          <ManageInvoice {...sections} currencyCode={currencyCode} />
        </KeyboardScrollView>
        {isWide && showsPreview && (
          <ScrollView tabIndex={0} style={styles.previewPane} contentContainerStyle={styles.widePage}>
            <View style={styles.preview}>
              <Text role="heading" style={AppTheme.titleLarge}>
                {t('common:preview')}
              </Text>
              <InvoicePreview invoice={invoice} currencyCode={currencyCode} />
            </View>
          </ScrollView>
        )}
      </View>
      {(warning || showsNews) && (
        <View
          role="alert"
          style={[AppTheme.row, AppTheme.sectionSmall, styles.problem, { paddingBottom: bottom + spacing('sm') }]}
        >
          <Text style={styles.warning}>{warning ? t(WARNINGS[warning]) : describeNews(review.news)}</Text>
          {problem === 'failed' && <ButtonSmall label={t('common:try_again')} onPress={editing.saveAgain} />}
        </View>
      )}
      <ReviewInvoiceModal
        visible={reviewing}
        onRequestClose={toggleReviewing(false)}
        invoice={invoice}
        client={client}
        currencyCode={currencyCode}
        review={review}
        isDeleted={problem === 'deleted'}
        editing={editing}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { gap: spacing('sm') },
  onInk: { backgroundColor: colors.darkGrey },
  problem: { justifyContent: 'center', gap: spacing('md'), backgroundColor: colors.lightYellow },
  warning: { flexShrink: 1 },
  panes: { flex: 1, flexDirection: 'row' },
  page: { padding: spacing('lg') },
  widePage: { padding: spacing('xl') },
  previewPane: { flex: 1, backgroundColor: colors.bgDark },
  preview: { width: '100%', maxWidth: 590, alignSelf: 'center', gap: spacing('md') },
});
