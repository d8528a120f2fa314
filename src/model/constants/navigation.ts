/** Events of the app's emitter. */
export const NavigationTypes = {
  /** A logout has succeeded. */
  NAVIGATION_RESET: "NAVIGATION_RESET",
  NAVIGATION_NO_TEAMS: "NAVIGATION_NO_TEAMS",
  /** The user's teams could not be loaded. */
  NAVIGATION_ERROR_TEAMS: "NAVIGATION_ERROR_TEAMS",
  RESTART_APP: "RESTART_APP",
} as const;
