import { isNativeApp } from '../lib/native';

type Kit = typeof import('@capacitor/haptics');

const EFFECTS = {
  light: ({ Haptics, ImpactStyle }: Kit) => Haptics.impact({ style: ImpactStyle.Light }),
  medium: ({ Haptics, ImpactStyle }: Kit) => Haptics.impact({ style: ImpactStyle.Medium }),
  heavy: ({ Haptics, ImpactStyle }: Kit) => Haptics.impact({ style: ImpactStyle.Heavy }),
  success: ({ Haptics, NotificationType }: Kit) => Haptics.notification({ type: NotificationType.Success }),
  warning: ({ Haptics, NotificationType }: Kit) => Haptics.notification({ type: NotificationType.Warning }),
  error: ({ Haptics, NotificationType }: Kit) => Haptics.notification({ type: NotificationType.Error }),
  selection: ({ Haptics }: Kit) => Haptics.selectionStart(),
};

export type HapticKind = keyof typeof EFFECTS;

/** Lets the device answer a touch; on the web nothing happens. Nothing waits for it. */
export function triggerHaptic(kind: HapticKind = 'light'): void {
  if (isNativeApp()) void import('@capacitor/haptics').then(EFFECTS[kind]).catch(() => {});
}
