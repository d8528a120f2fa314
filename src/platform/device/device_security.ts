/*
 * Asks the phone about its screen lock and about rooting, and opens the system's own screens.
 * Nothing is remembered between calls, so each answer is a fresh one from the system.
 */
import { isRootedExperimentalAsync } from "expo-device";
import { authenticateAsync, getEnrolledLevelAsync, SecurityLevel } from "expo-local-authentication";
import { BackHandler, Linking } from "react-native";

import type { AuthenticationRequest } from "./types/device_security";

export async function isDeviceSecure(): Promise<boolean> {
  // A PIN or pattern without any biometrics is enough, as its level differs from `NONE`.
  return (await getEnrolledLevelAsync()) !== SecurityLevel.NONE;
}

/** Fails unless the person proves to own the device. */
export async function authenticate({ reason, fallbackToPasscode }: AuthenticationRequest): Promise<void> {
  const answer = await authenticateAsync({
    promptMessage: reason,
    disableDeviceFallback: !fallbackToPasscode,
  });
  // A cancelled or failed prompt resolves with `success: false`; without this throw, the caller
  // would take it for a proof.
  if (!answer.success) {
    throw new Error(answer.error);
  }
}

export async function isTrustedDevice(): Promise<boolean> {
  return !(await isRootedExperimentalAsync());
}

export function quitApp(): void {
  BackHandler.exitApp();
}

/** No installed package covers the app in the list of recent apps. */
export function blurAppScreen(_isOn: boolean): void {}

export async function goToSecuritySettings(): Promise<void> {
  await Linking.sendIntent("android.settings.SECURITY_SETTINGS");
}
