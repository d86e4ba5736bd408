import { useState } from 'react';
import { View } from 'react-native';
import { BarLoader } from '@/components/feedback/BarLoader';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { GradientScrollView } from '@/components/scrolling/GradientScrollView';
import { KeyboardAwareFooter } from '@/components/keyboard/KeyboardAwareFooter';
import { AppButton } from '@/components/buttons/AppButton';
import { ProgressBar } from '@/components/feedback/ProgressBar';
import { colors, spacing } from '@/components/theme';
import { UploadTask } from '@/components/media/UploadTask';
import type { RunningUpload } from '@/components/media/uploadProgress';
import { Row, State } from '../Row';

/** An upload that stands still. */
const sent = (bytesTransferred: number): RunningUpload[] => [
  {
    on(_event, listener) {
      listener({ bytesTransferred, totalBytes: 100 });
      return () => {};
    },
  },
];
const uploads = [0, 42, 100].map(sent);
const filters = ['All', 'In progress', 'Planned', 'Completed', 'By name', 'By date', 'Nearby'];

export default function Progress() {
  const [loading, setLoading] = useState(false);
  return (
    <>
      <Row title="BarLoader">
        <State name="beneath a header" width={340}>
          <View style={{ height: 60, overflow: 'hidden', backgroundColor: colors.bg }}>
            <BarLoader loading={loading} />
          </View>
          <ButtonSmall label={loading ? 'Loaded' : 'Load'} onPress={() => setLoading(!loading)} />
        </State>
      </Row>
      <Row title="UploadTask">
        {uploads.map((tasks, index) => (
          <UploadTask key={index} tasks={tasks} size={80} />
        ))}
        <UploadTask tasks={uploads[1]} size={40} width={4} hideProgressText />
      </Row>
      <Row title="ProgressBar">
        {[0, 0.2, 0.6, 1].map((progress) => (
          <State key={progress} name={`${progress}`} width={160}>
            <ProgressBar progress={progress} />
          </State>
        ))}
      </Row>
      <Row title="GradientScrollView">
        <State name="horizontal" width={300}>
          <GradientScrollView scrollViewProps={{ horizontal: true, contentContainerStyle: { gap: spacing('sm') } }}>
            {filters.map((filter, index) => (
              <ButtonSmall key={filter} label={filter} lightStyle={index > 0} onPress={() => {}} />
            ))}
          </GradientScrollView>
        </State>
        <State name="vertical" width={200}>
          <GradientScrollView
            containerStyle={{ height: 120 }}
            scrollViewProps={{ contentContainerStyle: { gap: spacing('sm') } }}
          >
            {filters.map((filter) => (
              <ButtonSmall key={filter} label={filter} lightStyle onPress={() => {}} />
            ))}
          </GradientScrollView>
        </State>
      </Row>
      <Row title="KeyboardAwareFooter">
        <State name="" width={340}>
          <KeyboardAwareFooter style={{ paddingHorizontal: spacing('lg') }}>
            <AppButton highlighted title="Save" onPress={() => {}} />
          </KeyboardAwareFooter>
        </State>
      </Row>
    </>
  );
}
