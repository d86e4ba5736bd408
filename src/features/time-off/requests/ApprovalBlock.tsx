import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, colors, spacing } from '@/components/theme';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { t } from '@/i18n';
import { formStyles } from '../forms/formStyles';
import { getTimeOffRequestStatusColor } from '../requestTexts';
import { NamedAvatar } from './NamedAvatar';
import { StatusTag } from './StatusTag';

const DECISIONS = ['approved', 'denied'] as const;
export type Decision = (typeof DECISIONS)[number];

interface ApprovalBlockProps {
  request: TimeOffRequest;
  isAdmin: boolean;
  /** The write that is under way. */
  running?: string;
  onDecide: (decision: Decision, note: string) => void;
}

export function ApprovalBlock({ request, isAdmin, running, onDecide }: ApprovalBlockProps) {
  const { approvalStatus, approvalNote, approvedBy } = request;
  const [note, setNote] = useState(approvalNote);
  const mayDecide = isAdmin && approvalStatus === 'pending';
  return (
    <View style={formStyles.box}>
      <View style={formStyles.pills}>
        <Text role="heading" style={[AppTheme.sectionTitle, AppTheme.flex]}>
          {t('common:approval')}
        </Text>
        {!mayDecide && <StatusTag status={approvalStatus} />}
        {!!approvedBy && <NamedAvatar userId={approvedBy} size={avatarSize('sm')} />}
      </View>
      {(mayDecide || !!approvalNote) && (
        <ModalTextInput
          multiline
          svgId={SvgIds.note}
          iconColor={mayDecide ? undefined : colors.textMeta}
          placeholder={t('timeOff:approval_note')}
          value={mayDecide ? note : approvalNote}
          readOnly={!mayDecide}
          onChangeText={setNote}
        />
      )}
      {mayDecide && (
        <View style={styles.buttons}>
          {DECISIONS.map((decision) => (
            <AppButton
              key={decision}
              title={t(`common:${decision}`)}
              color={getTimeOffRequestStatusColor(decision)}
              titleStyle={AppTheme.subtitleMediumWhite}
              spinnerColor={colors.white}
              loading={running === decision}
              onPress={() => onDecide(decision, note)}
              style={AppTheme.flex}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', gap: spacing('md'), marginTop: spacing('sm') } });
