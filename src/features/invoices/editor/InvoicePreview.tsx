/*
 * Lays out one invoice as a sheet of paper. Its settings and line items go through helpers of the
 * domain layer, which pick the fields and work out the sums, and small stateless components place
 * the resulting text. The table head and the line items share one row component, so their columns
 * stay in line. The only thing that changes by itself is the measured width, from which the least
 * height of the page follows.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { AppLogoText } from '@/components/icons/brand';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { useLayoutSize } from '@/components/hooks/hooks';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, fontWeightStyle, spacing } from '@/components/theme';
import { getAddressLines, getPrintedFields } from '@/domain/invoices/fields';
import { getInvoiceTotals, getLineItemHeaders, getTaxLabel, getTaxPercentText, isPriced } from '@/domain/invoices/sums';
import { formatDocumentMoney } from '@/domain/pay/money';
import type { Invoice, InvoiceField } from '@/domain/records/invoice';

interface InvoicePreviewProps {
  invoice: Invoice;
  /**
   * Goes unchanged to both the totals and the formatting, so that sums and lines are treated as
   * the same currency.
   */
  currencyCode?: string;
}

/**
 * Width by height of a Letter page. Dividing a width by it gives the height: 850 wide makes 1100
 * high.
 */
const LETTER_RATIO = 8.5 / 11;
/**
 * Shared by the head, the parties, the rows and the sums, so that their outer edges line up.
 */
const MARGIN = spacing('xxl');

/** The invoice as it is printed: in English, whatever the app's language. The page grows with lines that it cannot hold. */
export const InvoicePreview = memo(function InvoicePreview({ invoice, currencyCode }: InvoicePreviewProps) {
  const { settings, lineItems } = invoice;
  // The tax row below appears only for a truthy `taxAmount`. Subtotal and amount due are printed
  // in any case, even when `lineItems` is missing and no row is drawn.
  const { subtotal, tax, total } = getInvoiceTotals(lineItems, settings.taxAmount, currencyCode);
  // Takes text too, because a line item keeps its subtotal as a string. An unpriced item does not
  // get here: its cell is a dash, so a missing price is not printed as an amount.
  const money = (amount: number | string) => formatDocumentMoney(amount, currencyCode);
  // There is no layout before the first `onLayout`, so the minimum height starts at 0 and is set
  // by the render after the measuring. It depends on the width alone, so a page that grows in
  // height does not change its own minimum.
  const { layout, handleLayout } = useLayoutSize();
  return (
    <View onLayout={handleLayout} style={[styles.page, { minHeight: (layout?.width ?? 0) / LETTER_RATIO }]}>
      <View style={styles.head}>
        <View style={[AppTheme.flex, styles.heading]}>
          <Text style={AppTheme.titleJumbo}>Invoice</Text>
          <GeneralDetails fields={settings.generalDetails} />
        </View>
        <Icon svgId={SvgIds.logo} size={104} tint={colors.borderLight} />
      </View>
      <View style={styles.parties}>
        <InvoiceDetails fields={settings.yourDetails} />
        <InvoiceDetails fields={settings.clientDetails} />
      </View>
      <Row cells={getLineItemHeaders(settings)} style={styles.band} textStyle={styles.onColor} />
      {lineItems?.map((item) => (
        <Row
          key={item.id}
          cells={[
            item.description,
            item.quantity,
            getTaxPercentText(item, settings.taxAmount),
            isPriced(item) ? money(item.subtotal) : '-',
          ]}
          note={item.date}
          style={AppTheme.borderLightBottom}
        />
      ))}
      <View style={styles.sums}>
        <Sum title="Subtotal" amount={money(subtotal)} />
        {!!settings.taxAmount && <Sum title={getTaxLabel(settings)} amount={money(tax)} />}
        <View style={[AppTheme.rowBetween, styles.due]}>
          <Text style={styles.onColor}>Amount due</Text>
          <Text style={AppTheme.titleLargeWhite}>{money(total)}</Text>
        </View>
      </View>
      <View style={styles.foot}>
        <AppLogoText height={20} color={colors.black} />
      </View>
    </View>
  );
});

const GeneralDetails = ({ fields }: { fields: readonly InvoiceField[] }) => (
  <View style={styles.lines}>
    {getPrintedFields(fields).map(({ id, title, value }) => (
      <View key={id} style={styles.detail}>
        <Text style={[AppTheme.textExtraSmallMeta, styles.detailTitle]}>{title}</Text>
        <Text style={[styles.strong, styles.shrink]}>{value}</Text>
      </View>
    ))}
  </View>
);

/** An address. Without lines it takes no room. */
function InvoiceDetails({ fields }: { fields: readonly InvoiceField[] }) {
  // Checked before anything is drawn, since an empty view would still claim a share of the row
  // beside the other party. Lines have no id, so their index is the key, and the first one is set
  // larger as the heading of the address.
  const address = getAddressLines(fields);
  if (address.length === 0) return null;
  return (
    <View style={[AppTheme.flex, styles.lines]}>
      {address.map((line, index) => (
        <Text key={index} style={index === 0 ? AppTheme.titleSmall : AppTheme.textExtraSmallMeta}>
          {line}
        </Text>
      ))}
    </View>
  );
}

interface RowProps {
  /**
   * In the order of the columns. The tuple makes the compiler hold the table head and the line
   * items to the same four cells. They are finished text: amounts are formatted by the caller.
   */
  cells: readonly [description: string, quantity: string, tax: string, subtotal: string];
  /** Under the description. */
  note?: string;
  style: StyleProp<ViewStyle>;
  /**
   * Comes last in the style of each cell, so it wins: the table head turns its text white this
   * way. The note does not take it.
   */
  textStyle?: StyleProp<TextStyle>;
}

const Row = ({ cells: [description, quantity, tax, subtotal], note, style, textStyle }: RowProps) => (
  <View style={[styles.row, style]}>
    <View style={styles.description}>
      <Text style={[styles.strong, textStyle]}>{description}</Text>
      {!!note && <Text style={AppTheme.textExtraSmallMeta}>{note}</Text>}
    </View>
    <Figure text={quantity} style={[AppTheme.textExtraSmall, textStyle]} />
    <Figure text={tax} style={[AppTheme.textExtraSmallMeta, textStyle]} />
    <Figure text={subtotal} style={[styles.strong, textStyle]} />
  </View>
);

const Figure = ({ text, style }: { text: string; style: StyleProp<TextStyle> }) => (
  <View style={[AppTheme.flex, AppTheme.flexEnd]}>
    <Text style={style}>{text}</Text>
  </View>
);

/**
 * The title may shrink, so a long tax label gives way to the amount beside it.
 */
const Sum = ({ title, amount }: { title: string; amount: string }) => (
  <View style={[AppTheme.rowBetween, AppTheme.borderLightBottom, styles.sum]}>
    <Text style={[AppTheme.textExtraSmallMeta, styles.shrink]}>{title}</Text>
    <Text style={styles.strong}>{amount}</Text>
  </View>
);

/**
 * Stands outside the sheet because `onColor` builds on it, and an object literal cannot read its
 * own entries.
 */
const strong = { ...AppTheme.textExtraSmall, ...fontWeightStyle('semibold') };

/**
 * Two entries depend on their surroundings. `foot` grows into the height that `minHeight` leaves
 * over, which puts the logo at the bottom of a short invoice. `due` has a negative margin as wide
 * as its padding, so its coloured box reaches out while its text stays in line with the sums
 * above.
 */
const styles = StyleSheet.create({
  page: { ...AppTheme.shadowDark, backgroundColor: colors.white, borderTopWidth: 6, borderTopColor: colors.highlight },
  head: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing('lg'),
    paddingHorizontal: MARGIN,
    paddingVertical: spacing('xl'),
    backgroundColor: colors.bg,
  },
  heading: { gap: spacing('lg'), paddingTop: spacing('md') },
  lines: { gap: spacing('xxs') },
  detail: { flexDirection: 'row', gap: spacing('sm') },
  detailTitle: { width: 88 },
  parties: { flexDirection: 'row', gap: MARGIN, paddingHorizontal: MARGIN, paddingVertical: spacing('xl') },
  strong,
  onColor: { ...strong, color: colors.white },
  shrink: { flexShrink: 1 },
  band: { backgroundColor: colors.darkGrey },
  row: { flexDirection: 'row', gap: spacing('sm'), paddingHorizontal: MARGIN, paddingVertical: spacing('sm') },
  description: { flex: 3 },
  sums: { width: '50%', alignSelf: 'flex-end', paddingTop: spacing('md'), paddingEnd: MARGIN },
  sum: { gap: spacing('sm'), paddingVertical: 6 },
  due: {
    marginTop: spacing('sm'),
    marginHorizontal: -spacing('md'),
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.highlight,
  },
  foot: { flexGrow: 1, alignItems: 'center', justifyContent: 'flex-end', padding: spacing('xl') },
});
