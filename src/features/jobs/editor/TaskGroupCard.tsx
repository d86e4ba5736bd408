import { StyleSheet, View } from 'react-native';
import { useModalState } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { Job } from '@/domain/records/job';
import { SelectTaskGroupModalContent } from '@/features/tasks/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getTaskGroupsCache } from '@/store/selectors/getters';
import { copyTaskGroup } from './jobForm';

interface TaskGroupCardProps {
  /** The id of the group that was copied last. */
  taskGroup?: string | null;
  onCopy: (fields: Partial<Job>) => void;
}

/** Offers to fill a job from a task group. The whole card is the button; its pill only looks like one. */
export function TaskGroupCard({ taskGroup, onCopy }: TaskGroupCardProps) {
  const [picking, toggle, setPicking] = useModalState();
  const copied = useAppSelector((state) => getTaskGroupsCache(state).get(taskGroup ?? ''));
  return (
    <>
      <PressSurface
        onPress={toggle(true)}
        pressedStyle={styles.pressed}
        style={[AppTheme.instructionContainer, AppTheme.row, styles.card]}
      >
        {copied ? (
          <>
            <View style={AppTheme.flex}>
              <Text style={AppTheme.textSmallMeta}>{t('job:task_group_copied')}</Text>
              <Text style={AppTheme.subtitleMedium}>{copied.title}</Text>
            </View>
            <Icon svgId={SvgIds.edit} size={iconSize('sm')} tint={colors.highlight} />
          </>
        ) : (
          <>
            <View style={styles.texts}>
              <Text style={AppTheme.sectionTitle}>{t('common:task_group')}</Text>
              <Text style={AppTheme.textSmallMeta}>{t('job:task_group_section_desc')}</Text>
            </View>
            <View style={[AppTheme.smallGreyButton, styles.pill]}>
              <Icon svgId={SvgIds.task} size={iconSize('xs')} tint={colors.highlight} />
              <Text style={[AppTheme.subtitleSmall, styles.label]}>{t('common:copy_task_group')}</Text>
            </View>
          </>
        )}
      </PressSurface>
      <SelectTaskGroupModalContent
        t={t}
        visible={picking}
        onRequestClose={toggle(false)}
        onSelect={(group) => {
          onCopy(copyTaskGroup(group));
          setPicking(false);
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  card: { flexWrap: 'wrap', gap: spacing('md'), marginTop: spacing('xl') },
  pressed: { backgroundColor: colors.highlightFaded },
  // The pill stands beside them where there is room.
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 280, gap: spacing('xxs') },
  pill: { gap: spacing('xs'), backgroundColor: colors.white },
  label: { flexShrink: 1, color: colors.highlight },
});
