import {
  getCameraPermissionsAsync,
  type PermissionResponse,
  PermissionStatus,
  requestCameraPermissionsAsync,
} from "expo-image-picker";
import { Linking } from "react-native";

import type { PermissionName, PermissionState } from "./types/permissions";

const STATES: Record<PermissionStatus, PermissionState> = {
  [PermissionStatus.GRANTED]: "authorized",
  [PermissionStatus.DENIED]: "denied",
  [PermissionStatus.UNDETERMINED]: "undetermined",
};

/** What was allowed "only this time", or refused for the first time, is a question again. */
const stateOf = ({ status, canAskAgain }: PermissionResponse): PermissionState =>
  status === PermissionStatus.DENIED && canAskAgain ? "undetermined" : STATES[status];

/** The system's own pickers for pictures and documents need no permission. */
export async function checkPermission(name: PermissionName): Promise<PermissionState> {
  return name === "camera" ? stateOf(await getCameraPermissionsAsync()) : "authorized";
}

export async function requestPermission(name: PermissionName): Promise<PermissionState> {
  return name === "camera" ? STATES[(await requestCameraPermissionsAsync()).status] : "authorized";
}

export async function canOpenSettings(): Promise<boolean> {
  return true;
}

export function openSettings(): Promise<void> {
  return Linking.openSettings();
}
