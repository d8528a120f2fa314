/** What the user has answered to a request for the camera, the photos and the like. */
export const PermissionTypes = {
  AUTHORIZED: "authorized",
  DENIED: "denied",
  UNDETERMINED: "undetermined",
} as const;
