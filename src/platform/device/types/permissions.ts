/**
 * A check also reports "undetermined" after a refusal that allows asking again.
 */
export type PermissionState = "authorized" | "denied" | "undetermined";
export type PermissionName = "camera" | "photo" | "storage";
