import { use } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import { ImageModalContext } from '@/components/media/ImageModalProvider';
import { spacing } from '@/components/theme';
import { t } from '@/i18n';
import { getRowButtons } from './rowContent';
import type { WorkDayItemProps } from './workDayItemProps';

/** The pills of a row: photos, notes, tasks and job. */
export function WorkDayButtons(props: WorkDayItemProps & { color: string; style?: StyleProp<ViewStyle> }) {
  const { workDay, activeUser, hasJobAccess, openNotesModal, onWorkDayTasksPress, onJobPress } = props;
  const { setImage } = use(ImageModalContext);
  const { clockInPhoto, clockOutPhoto } = workDay;
  const { hasNotes, hasTasks } = getRowButtons(workDay, activeUser.id);
  const job = props.hideJob ? null : props.job;
  if (!clockInPhoto && !clockOutPhoto && !hasNotes && !hasTasks && !job) return null;

  const look = { lightStyle: true, iconColor: props.color };
  return (
    <View style={[styles.pills, props.style]}>
      {clockInPhoto && (
        <ButtonSmall
          {...look}
          svgId={SvgIds.camera}
          label={t('common:start_photo')}
          onPress={() => setImage({ ...clockInPhoto })}
        />
      )}
      {clockOutPhoto && (
        <ButtonSmall
          {...look}
          svgId={SvgIds.camera}
          label={t('common:end_photo')}
          onPress={() => setImage({ ...clockOutPhoto })}
        />
      )}
      {hasNotes && (
        <ButtonSmall {...look} svgId={SvgIds.note} label={t('common:notes')} onPress={() => openNotesModal(workDay)} />
      )}
      {hasTasks && (
        <ButtonSmall
          {...look}
          svgId={SvgIds.task}
          label={t('common:tasks')}
          onPress={() => onWorkDayTasksPress(workDay)}
        />
      )}
      {job && (
        <ButtonSmall
          {...look}
          svgId={SvgIds.job}
          label={job.name}
          labelProps={{ numberOfLines: 1 }}
          disabled={!hasJobAccess || !onJobPress}
          onPress={() => onJobPress?.(job, workDay)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm') },
});
