import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ChecklistIllustration } from '@/components/icons/illustrations/onboarding';
import { AppButton } from '@/components/buttons/AppButton';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { CompanyOnboardingChecklistSteps } from '@/domain/constants';
import {
  type Checklist,
  type ChecklistStep,
  checklistSteps,
  hasTutorialVideos,
  isStepComplete,
} from '@/features/onboarding';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';

interface ChecklistModalProps {
  checklist: Checklist;
  ownerName?: string;
  onStartStep: (step: CompanyOnboardingChecklistSteps) => void;
  onOpenVideos: () => void;
  ref: Ref<ModalHandle>;
}

const COLUMN_WIDTH = 400;

/** Lists the steps of the set-up, and starts the first that is open. */
export function CompanyOnboardingChecklistModal(props: ChecklistModalProps) {
  const { checklist, ownerName, onStartStep, onOpenVideos, ref } = props;
  const { visible, close } = useModalRef(ref);
  const { bottom } = useSafeAreaInsets();
  const next = checklistSteps.find(({ id }) => !isStepComplete(checklist, id));
  const title = ownerName ? `Welcome ${ownerName}!` : 'Welcome!';

  const answer = (when: 'now' | 'later') => {
    close();
    if (when === 'now' && next) onStartStep(next.id);
    void trackAmplitude(AmplitudeEvents.get_started, { answer: when });
  };
  return (
    <SheetModal
      enableDynamicSizing
      snapPoints={undefined}
      visible={visible}
      label={title}
      onRequestClose={close}
      onLeave={close}
    >
      <SheetScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing('xl') }]}>
        <ChecklistIllustration width={180} height={180} />
        <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
          {title}
        </Text>
        <Text style={[AppTheme.textMeta, AppTheme.centerText, styles.message]}>
          {
            "Let's set up your company structure — this quick walkthrough will save you time and keep everything running smoothly:"
          }
        </Text>
        <View role="list" style={[styles.column, styles.steps]}>
          {checklistSteps.map((step) => (
            <StepRow key={step.id} step={step} isNext={step === next} isDone={isStepComplete(checklist, step.id)} />
          ))}
        </View>
        <AppButton highlighted title="Start setup" onPress={() => answer('now')} style={styles.column} />
        <AppButton title="No thanks" onPress={() => answer('later')} style={[AppTheme.buttonOutline, styles.column]} />
        {hasTutorialVideos() && (
          <>
            <Text style={[AppTheme.textSmallMeta, AppTheme.centerText, styles.questions]}>
              Still have questions? Check out our videos.
            </Text>
            <QuietSurface slop="large" onPress={onOpenVideos} style={[AppTheme.row, styles.videos]}>
              <Icon svgId={SvgIds.playCircle} size={iconSize('sm')} tint={colors.highlight} />
              <Text style={[AppTheme.subtitle, styles.highlight]}>Walkthrough videos</Text>
            </QuietSurface>
          </>
        )}
      </SheetScrollView>
    </SheetModal>
  );
}

function StepRow({ step, isNext, isDone }: { step: ChecklistStep; isNext: boolean; isDone: boolean }) {
  const text = isNext ? [AppTheme.subtitle, styles.highlight] : AppTheme.textMeta;
  const isLast = step.order === checklistSteps.length;
  return (
    <View role="listitem" style={[AppTheme.row, styles.step, !isLast && AppTheme.borderLightBottom]}>
      <View style={AppTheme.flex}>
        <Text style={text}>
          {`${step.order}. `}
          <Text style={[text, isDone && styles.struck]}>{step.title}</Text>
        </Text>
      </View>
      {isDone ? (
        <View accessible role="img" accessibilityLabel={t('common:done')}>
          <Icon svgId={SvgIds.check} size={iconSize('sm')} tint={colors.textMeta} />
        </View>
      ) : (
        <Text style={text}>30 sec</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing('sm'), paddingHorizontal: spacing('xl'), paddingTop: spacing('lg') },
  message: { maxWidth: 550 },
  column: { width: '100%', maxWidth: COLUMN_WIDTH },
  steps: { marginBottom: spacing('sm') },
  step: { gap: spacing('xs'), paddingVertical: spacing('md') },
  highlight: { color: colors.highlight },
  struck: { textDecorationLine: 'line-through' },
  questions: { marginTop: spacing('sm') },
  videos: { gap: spacing('xs') },
});
