/**
 * Holds a list's visibility settings and its two scroll directions.
 */
export const ListTypes = {
  VISIBILITY_CONFIG_DEFAULTS: {
    viewAreaCoveragePercentThreshold: 3,
    waitForInteraction: false,
  },
  VISIBILITY_SCROLL_DOWN: "down",
  VISIBILITY_SCROLL_UP: "up",
} as const;
