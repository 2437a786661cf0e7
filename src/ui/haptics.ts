import { Capacitor } from '@capacitor/core';
import { Haptics, ImpactStyle, NotificationType } from '@capacitor/haptics';

const EFFECTS = {
  light: () => Haptics.impact({ style: ImpactStyle.Light }),
  medium: () => Haptics.impact({ style: ImpactStyle.Medium }),
  heavy: () => Haptics.impact({ style: ImpactStyle.Heavy }),
  success: () => Haptics.notification({ type: NotificationType.Success }),
  warning: () => Haptics.notification({ type: NotificationType.Warning }),
  error: () => Haptics.notification({ type: NotificationType.Error }),
  selection: () => Haptics.selectionStart(),
};

export type HapticKind = keyof typeof EFFECTS;

/** Lets the device answer a touch; on the web nothing happens. Nothing waits for it. */
export function triggerHaptic(kind: HapticKind = 'light'): void {
  if (Capacitor.isNativePlatform()) EFFECTS[kind]?.().catch(() => {});
}
