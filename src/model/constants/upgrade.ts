/**
 * Holds the same four strings that client_upgrade.ts declares for checkUpgradeType's results.
 */
export const UpgradeTypes = {
  CAN_UPGRADE: "can_upgrade",
  MUST_UPGRADE: "must_upgrade",
  NO_UPGRADE: "no_upgrade",
  IS_BETA: "is_beta",
} as const;
