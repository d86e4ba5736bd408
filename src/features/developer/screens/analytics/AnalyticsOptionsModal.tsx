/*
 * Offers two actions for the chosen company and passes the company to the matching callback. It
 * keeps no state: the parent decides what is chosen and whether the modal is open.
 */
import { SvgIds } from '@/components/icons/Icon';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import type { CompanyAnalytic } from '@/store/actions/analytics';

interface AnalyticsOptionsModalProps {
  /**
   * Undefined while no company is chosen; the options then do nothing when pressed.
   */
  analytic: CompanyAnalytic | undefined;
  visible: boolean;
  onRequestClose: () => void;
  onViewAs: (analytic: CompanyAnalytic) => void;
  onNavigateSingle: (analytic: CompanyAnalytic) => void;
}

/** What can be done with a company of the list. */
export function AnalyticsOptionsModal({ analytic, onViewAs, onNavigateSingle, ...modal }: AnalyticsOptionsModalProps) {
  return (
    <OptionsModal
      {...modal}
      options={[
        { value: 'view_as', text: 'View as', icon: SvgIds.mask, onPress: () => analytic && onViewAs(analytic) },
        {
          value: 'see_details',
          text: 'See details',
          icon: SvgIds.companyProfile,
          onPress: () => analytic && onNavigateSingle(analytic),
        },
      ]}
    />
  );
}
