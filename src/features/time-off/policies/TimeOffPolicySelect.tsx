import { useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { HeaderSlot, ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useToast } from '@/components/feedback/toast';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { withHalfBottomSheetModal } from '@/components/sheets/withHalfBottomSheetModal';
import { colors } from '@/components/theme';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getTimeOffPolicies, selectTimeOffPoliciesForActiveUser } from '@/store/selectors';
import { TimeOffPolicyListItem } from './TimeOffPolicyListItem';

interface TimeOffPolicySelectProps {
  selectedPolicyId?: string;
  onPolicyPress: (policy: TimeOffPolicy) => void;
  editable?: boolean;
  inputStyle?: StyleProp<ViewStyle>;
}

/** A field that names a policy and offers those that the user may use. */
export function TimeOffPolicySelect(props: TimeOffPolicySelectProps) {
  const { selectedPolicyId = '', onPolicyPress, editable = true, inputStyle } = props;
  const toast = useToast();
  const policies = useAppSelector(selectTimeOffPoliciesForActiveUser);
  const name = useAppSelector((state) => getTimeOffPolicies(state).get(selectedPolicyId)?.name);
  const [visible, setVisible] = useState(false);
  return (
    <>
      <ModalTextInput
        svgId={SvgIds.timeOff}
        iconColor={editable ? undefined : colors.textMeta}
        placeholder={t('timeOff:policy')}
        value={name ?? ''}
        editable={editable}
        onPress={() => (policies.length > 0 ? setVisible(true) : toast.show(t('errors:no_policies_found')))}
        containerStyle={inputStyle}
      />
      <TimeOffPolicySelectModal
        visible={visible}
        onRequestClose={() => setVisible(false)}
        policies={policies}
        onPolicyPress={(policy) => {
          onPolicyPress(policy);
          setVisible(false);
        }}
      />
    </>
  );
}

interface TimeOffPolicySelectListProps {
  policies: readonly TimeOffPolicy[];
  onPolicyPress: (policy: TimeOffPolicy) => void;
  disableHeader?: boolean;
  onRequestClose?: () => void;
}

export function TimeOffPolicySelectList(props: TimeOffPolicySelectListProps) {
  const { policies, onPolicyPress, disableHeader, onRequestClose } = props;
  return (
    <>
      {!disableHeader && (
        <HeaderSlot value="modal">
          <ModalTitleHeader title={t('timeOff:policy')} onRequestClose={onRequestClose} />
        </HeaderSlot>
      )}
      <ScrollView>
        {policies.map((policy) => (
          <TimeOffPolicyListItem key={policy.id} policy={policy} onPolicyPress={onPolicyPress} />
        ))}
      </ScrollView>
    </>
  );
}

const TimeOffPolicySelectModal = withHalfBottomSheetModal(TimeOffPolicySelectList);
