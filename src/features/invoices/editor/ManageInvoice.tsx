/*
 * Shows an invoice as a column of cards: the client, the sender, the general details and the line
 * items. The invoice and the flags that open each form come in as props, and saved fields or a
 * picked client go out through callbacks, so a change is seen here only once the owner passes a
 * new invoice down. Open forms are registered with `addForm`, which lets the owner finish them all
 * before it moves on.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { isDraft } from '@/domain/invoices/fields';
import type { Client } from '@/domain/records/client';
import type { InvoiceField } from '@/domain/records/invoice';
import { ClientPickerInput } from '@/features/jobs/views';
import { t } from '@/i18n';
import { EditableFields, type OpenForm } from '../fields/EditableFields';
import { LineItems, type LineItemsProps } from '../lineItems/LineItems';

/**
 * `largeScreenLayout` is left out because it is measured here. The other props of the line items
 * are asked of the caller and handed through as they are.
 */
export interface ManageInvoiceProps extends Omit<LineItemsProps, 'largeScreenLayout'> {
  /** Its client is settled then. */
  isSending: boolean;
  /**
   * Each of these flags opens the fields of its section and at the same time hides the edit button
   * in the header.
   */
  clientDetailsEditable: boolean;
  yourDetailsEditable: boolean;
  generalDetailsEditable: boolean;
  /**
   * Without a handler the section has no edit button, even when its fields are closed.
   */
  onEditClientDetails?: () => void;
  onEditYourDetails?: () => void;
  onEditGeneralDetails?: () => void;
  onClientDetailsSaved: (fields: InvoiceField[]) => void;
  onYourDetailsSaved: (fields: InvoiceField[]) => void;
  onGeneralDetailsSaved: (fields: InvoiceField[]) => void;
  /** Gets nothing when the choice is cleared. */
  onClientPicked: (client?: Client) => void;
  /**
   * Registers a form and returns the function that takes it out again. The owner can then call
   * `finish` on each form that is left, which answers whether it may move on.
   */
  addForm: (form: OpenForm) => () => void;
}

/**
 * The width has to exceed this: 500 still gets the small layout, 501 the large one.
 */
const LARGE_LAYOUT_MIN_WIDTH = 500;

/** The sections of an invoice. It owns nothing: every change is reported. */
export function ManageInvoice(props: ManageInvoiceProps) {
  const { invoice, clientDetailsEditable, yourDetailsEditable, generalDetailsEditable } = props;
  // The client fields below are keyed by the client's id. Picking another client therefore mounts
  // a new form, and text typed for the former one is not carried over. Without a client they are
  // not shown at all.
  const { clientDetails, yourDetails, generalDetails } = invoice.settings;
  const largeScreenLayout = useDimensions({ withDrawer: true }).width > LARGE_LAYOUT_MIN_WIDTH;
  // Both must hold: once the invoice is no draft, or while it is on its way, the picker is locked
  // and its icon grey.
  const picksClient = isDraft(invoice) && !props.isSending;
  return (
    <View style={styles.column}>
      <Section title={t('invoices:client_details')} editable={clientDetailsEditable} onEdit={props.onEditClientDetails}>
        <ClientPickerInput
          selectedClient={invoice.client}
          onClientPicked={props.onClientPicked}
          inputProps={{
            svgId: SvgIds.teamChat,
            editable: picksClient,
            iconColor: picksClient ? undefined : colors.grey,
          }}
        />
        {!!invoice.client && (
          <EditableFields
            key={invoice.client}
            fields={clientDetails}
            editable={clientDetailsEditable}
            requiredFields={['name', 'email']}
            largeScreenLayout={largeScreenLayout}
            onSave={props.onClientDetailsSaved}
            addForm={props.addForm}
          />
        )}
      </Section>
      <Section title={t('invoices:your_details')} editable={yourDetailsEditable} onEdit={props.onEditYourDetails}>
        <EditableFields
          isMandatory
          fields={yourDetails}
          editable={yourDetailsEditable}
          requiredFields={['name', 'email']}
          largeScreenLayout={largeScreenLayout}
          onSave={props.onYourDetailsSaved}
          addForm={props.addForm}
        />
      </Section>
      <Section
        title={t('invoices:general_details')}
        editable={generalDetailsEditable}
        onEdit={props.onEditGeneralDetails}
      >
        <EditableFields
          fields={generalDetails}
          editable={generalDetailsEditable}
          requiredFields={['invoiceNumber', 'dueDate']}
          nonEditableFields={['invoiceNumber']}
          largeScreenLayout={largeScreenLayout}
          onSave={props.onGeneralDetailsSaved}
          addForm={props.addForm}
        />
      </Section>
      <Section title={t('invoices:line_items')}>
        <LineItems {...props} largeScreenLayout={largeScreenLayout} />
      </Section>
    </View>
  );
}

interface SectionHeaderProps {
  title: string;
  editable?: boolean;
  /**
   * The line items pass neither this nor `editable`, so their header is a title alone.
   */
  onEdit?: () => void;
}

/**
 * Everything but the children goes on to the header. The title also names the group, so assistive
 * technology can tell the cards apart.
 */
function Section({ children, ...header }: SectionHeaderProps & { children: ReactNode }) {
  const { webLayout } = useDimensions();
  return (
    <View role="group" aria-label={header.title} style={[AppTheme.card, styles.card, webLayout && styles.wideCard]}>
      <SectionHeader {...header} />
      {children}
    </View>
  );
}

/**
 * The title is part of the button's label, because several sections can show the same icon at once
 * and a bare "Edit" would not say which one is meant.
 */
const SectionHeader = ({ title, editable, onEdit }: SectionHeaderProps) => (
  <View style={AppTheme.rowBetween}>
    <Text role="heading" style={[AppTheme.titleLarge, AppTheme.flex]}>
      {title}
    </Text>
    {!editable && onEdit && (
      <Icon
        withHitSlop={AppTheme.hitSlopLarge}
        svgId={SvgIds.edit}
        size={iconSize('sm')}
        tint={colors.grey}
        accessibilityLabel={`${t('common:edit')}, ${title}`}
        onPress={onEdit}
      />
    )}
  </View>
);

const styles = StyleSheet.create({
  column: { width: '100%', maxWidth: 700, alignSelf: 'center', gap: spacing('lg') },
  card: { gap: spacing('sm'), padding: spacing('lg') },
  wideCard: { paddingHorizontal: spacing('xl') },
});
