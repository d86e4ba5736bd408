import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { useToast } from '@/components/feedback/toast';
import { SvgIds } from '@/components/icons/Icon';
import { Slider } from '@/components/inputs/Slider';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { t, type TextKey } from '@/i18n';
import { createTrack, type Track, type TrackEvent } from './createTrack';
import { timeText } from './metering';
import { MeteringLevels } from './MeteringLevels';
import { initialTrack, type RecordingData, type TrackState } from './trackState';

export const RECORDER_HEIGHT = 50;

interface AudioRecordingTrackProps {
  /** Of a voice message, read once. Without it the track records. */
  recordingData?: RecordingData;
  /** The file is finished, and nothing can be added to it. */
  onRecordEnd?: () => void;
  onRecordingFailed?: () => void;
  ref?: Ref<Track>;
}

const failures: Partial<Record<TrackEvent['type'], TextKey>> = {
  download_failed: 'errors:audio_failed_download',
  record_failed: 'errors:recording_failed',
  play_failed: 'errors:recording_playback_failed',
};

/** One voice recording: its live bars while it is recorded, else its player. */
export function AudioRecordingTrack({ recordingData, onRecordEnd, onRecordingFailed, ref }: AudioRecordingTrackProps) {
  const toast = useToast();
  const [state, setState] = useState(() => initialTrack(recordingData));
  const [track] = useState(() => createTrack(recordingData, setState));
  useImperativeHandle(ref, () => track, [track]);

  const onEvent = useEffectEvent(({ type }: TrackEvent) => {
    const failure = failures[type];
    if (failure) toast.show(t(failure));
    if (type === 'record_failed') onRecordingFailed?.();
    if (type === 'record_end') onRecordEnd?.();
  });
  useEffect(() => track.connect((event) => onEvent(event)), [track]);

  return (
    <View style={styles.track}>{state.recording ? <Recorder {...state} /> : <Player {...state} track={track} />}</View>
  );
}

const Recorder = ({ recordTime, metering, recordFile }: TrackState) => (
  <>
    <Text style={styles.time}>{recordTime}</Text>
    <View style={AppTheme.flex}>
      <MeteringLevels meteringSignature={metering} />
    </View>
    <View style={[styles.dot, !!recordFile && styles.live]} />
  </>
);

function Player({
  track,
  position,
  duration,
  playbackPaused,
  playbackLoading,
  ...state
}: TrackState & { track: Track }) {
  const time = duration ? timeText(position) : state.recordTime;
  const toggle = () => !playbackLoading && void (playbackPaused ? track.onStartPlay() : track.onPausePlay());
  return (
    <>
      <IconButton
        icon={playbackPaused ? SvgIds.play : SvgIds.pause}
        accessibilityLabel={t(playbackPaused ? 'common:play' : 'common:pause')}
        size={iconSize('sm')}
        slop="small"
        loading={playbackLoading}
        onPress={toggle}
        style={styles.button}
      />
      <Slider
        label={t('chatMessaging:voice_message')}
        value={position}
        valueText={time}
        maximumValue={duration}
        step={SEEK_STEP}
        onSlidingComplete={track.handleSeek}
        style={AppTheme.flex}
      >
        <MeteringLevels meteringSignature={state.metering} compress />
      </Slider>
      <Text style={styles.time}>{time}</Text>
    </>
  );
}

const SEEK_STEP = 2000;

const styles = StyleSheet.create({
  track: {
    ...AppTheme.row,
    gap: spacing('sm'),
    height: RECORDER_HEIGHT,
    maxWidth: 400,
    paddingHorizontal: 7,
    borderRadius: RECORDER_HEIGHT / 2,
    backgroundColor: colors.lightGrey,
  },
  button: { width: iconSize('xl'), height: iconSize('xl'), backgroundColor: colors.highlight },
  time: { ...AppTheme.textSmallMeta, minWidth: 48, textAlign: 'center' },
  dot: { width: 9, height: 9, marginEnd: spacing('sm'), borderRadius: 5 },
  live: { backgroundColor: colors.red },
});
