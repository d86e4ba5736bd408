/*
 * Wraps a control in the onboarding overlay and fixes the tip group, corner radius and padding, so
 * callers only name the tip and may disable or style it.
 */
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { OverlayManagerView } from '@/features/onboarding/views';
import { TipGroups, type Tips } from '@/store/tips';

interface ScheduleTipProps {
  tip: Tips;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A control of the editor that its tour explains. */
export const ScheduleTip = (props: ScheduleTipProps) => (
  <OverlayManagerView tipGroup={TipGroups.SCHEDULE} borderRadius={10} padding={15} {...props} />
);
