import { Provider } from 'react-redux';
import { WorkDayTasksListPreview } from '@/components/icons/illustrations/listPreviews';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useModalState } from '@/components/hooks/hooks';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { VideoProvider } from '@/features/onboarding/player/VideoProvider';
import { AppTips } from '@/features/onboarding/tips/AppTips';
import { EmptyListTutorial, HowItWorksButton, OverlayManagerView } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { createStore } from '@/store/createStore';
import { TipGroups, Tips } from '@/store/tips';
import { Row } from '../Row';

const store = createStore();
/** There is no such file: the player shows its failure. */
const video = '/missing.mp4';

export default function TipsAndVideos() {
  const [visible, toggle] = useModalState();
  return (
    <Provider store={store}>
      <AppTips>
        <VideoProvider>
          <Row title="OverlayManagerView">
            <ButtonSmall label="Form with tips" onPress={toggle(true)} />
          </Row>
          <Row title="EmptyListTutorial">
            <EmptyListTutorial
              title={t('common:work_day_tasks')}
              message={t('work_day_tasks:empty_list')}
              image={WorkDayTasksListPreview}
              heightRatio={0.7}
              video={video}
            />
          </Row>
          <Row title="HowItWorksButton">
            <HowItWorksButton video={video} />
          </Row>
          <FullBottomSheetModal visible={visible} onRequestClose={toggle(false)}>
            {[Tips.SCHEDULE_WEEKDAYS, Tips.SCHEDULE_REPEAT].map((tip) => (
              <OverlayManagerView
                key={tip}
                tipGroup={TipGroups.SCHEDULE}
                tip={tip}
                padding={15}
                borderRadius={10}
                style={{ margin: 16, width: 240 }}
              >
                <ModalTextInput placeholder={tip} />
              </OverlayManagerView>
            ))}
            <HowItWorksButton video={video} />
          </FullBottomSheetModal>
        </VideoProvider>
      </AppTips>
    </Provider>
  );
}
