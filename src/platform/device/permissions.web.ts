import type { PermissionName, PermissionState } from "./types/permissions";

/** In a browser the choice of a file is the permission. */
export async function checkPermission(_name: PermissionName): Promise<PermissionState> {
  return "authorized";
}

export async function requestPermission(_name: PermissionName): Promise<PermissionState> {
  return "authorized";
}

export async function canOpenSettings(): Promise<boolean> {
  return false;
}

export async function openSettings(): Promise<void> {}
