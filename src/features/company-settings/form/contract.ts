import { createContext, type ReactNode, type Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { Company } from '@/domain/records/company';
import type { SettingsEdit } from '@/features/account';

export type Placement = 'settings' | 'onboarding';

export interface SettingsFormHandle {
  hasUpdate: () => boolean;
  /** Saves as the button does, without its analytics event. */
  triggerUpdate: () => void;
}

export interface SettingsFormProps {
  /** The live record. The form copies its values once, and later changes do not show in it. */
  company: Company;
  onSave: (form: SettingsEdit) => void;
  loading?: boolean;
  placement: Placement;
  contentStyle?: StyleProp<ViewStyle>;
  renderListHeader?: () => ReactNode;
  ref?: Ref<SettingsFormHandle>;
}

/** A form lies on a dark page, whose header follows the scrolling, or in a white sheet. */
interface Host {
  inSheet?: boolean;
  onScrolled?: (isScrolled: boolean) => void;
  /** For links to other pages: asks first when something is not saved. */
  leaveFor: (go: () => void) => void;
}
export const SettingsHost = createContext<Host>({ leaveFor: (go) => go() });
