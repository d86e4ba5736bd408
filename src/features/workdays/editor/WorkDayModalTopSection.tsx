import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, colors, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Employee } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';
import { NotesButton } from '../inputs/pills';
import { MissingField } from './MissingField';

type OvernightDates = Pick<WorkDay, 'overnightStartDate' | 'overnightEndDate'>;

interface WorkDayModalTopSectionProps extends OvernightDates, Pick<WorkDay, 'date' | 'notes'> {
  /** Shown when given. */
  user?: Employee;
  jobName?: string;
  showDates: boolean;
  showJobs: boolean;
  jobIncomplete?: boolean;
  onDatePress: () => void;
  onJobPress: () => void;
  onNotesPress: () => void;
}

export function WorkDayModalTopSection(props: WorkDayModalTopSectionProps) {
  const { user, overnightStartDate, overnightEndDate } = props;
  return (
    <View>
      {user && (
        <View style={styles.row}>
          <Avatar user={user} size={avatarSize('md')} />
          <Text numberOfLines={1} style={[AppTheme.subtitleLarge, AppTheme.flex]}>
            {user.name || 'User'}
          </Text>
        </View>
      )}
      <OvernightMessage overnightStartDate={overnightStartDate} overnightEndDate={overnightEndDate} />
      {props.showDates && (
        <ModalTextInput
          svgId={SvgIds.calendar}
          placeholder={t('common:date')}
          value={localizedMoment(props.date).format('dddd, ll')}
          onPress={props.onDatePress}
        />
      )}
      {props.showJobs && (
        <MissingField isMissing={props.jobIncomplete}>
          <ModalTextInput
            svgId={SvgIds.job}
            placeholder={t('work_day:job_placeholder')}
            value={props.jobName ?? ''}
            error={props.jobIncomplete}
            onPress={props.onJobPress}
          />
        </MissingField>
      )}
      <NotesButton notes={props.notes} onPress={props.onNotesPress} style={styles.notes} />
    </View>
  );
}

/** Warns that a split shift is edited as a whole. */
function OvernightMessage({ overnightStartDate, overnightEndDate }: OvernightDates) {
  const day = overnightStartDate || overnightEndDate;
  if (!day) return null;
  const date = localizedMoment(day).format('MMM Do');
  const direction = t(overnightEndDate ? 'common:next' : 'common:last').toLowerCase();
  return (
    <View style={[AppTheme.greyArea, styles.row]}>
      <Icon svgId={SvgIds.moon} tint={colors.highlight} />
      <View style={AppTheme.flex}>
        <Text style={AppTheme.subtitle}>
          {t(overnightStartDate ? 'work_day:overnight_starts_date' : 'work_day:overnight_ends_date', { date })}
        </Text>
        <Text style={AppTheme.textSmallMeta}>{t('work_day:overnight_edit_message', { direction })}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { ...AppTheme.row, gap: spacing('md'), marginTop: spacing('md') },
  notes: { marginTop: spacing('md') },
});
