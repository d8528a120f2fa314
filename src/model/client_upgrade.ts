import { compareVersions, validateStrict } from "compare-versions";
import { BuildConfig } from "@/platform/build_config";
import { toError } from "@/utils/to_error";

export const UpgradeTypes = {
  CAN_UPGRADE: "can_upgrade",
  MUST_UPGRADE: "must_upgrade",
  NO_UPGRADE: "no_upgrade",
  IS_BETA: "is_beta",
} as const;

export type UpgradeType = (typeof UpgradeTypes)[keyof typeof UpgradeTypes];

/** Whether one semantic version comes before the other. Fails when either isn't one. */
export function isOlderVersion(version: string, than: string): boolean {
  const invalid = [version, than].find((text) => !validateStrict(text));
  if (invalid !== undefined) {
    throw new Error(`"${invalid}" is not a version.`);
  }
  return compareVersions(version, than) < 0;
}

/** What the server's oldest and newest version mean for this app. A server may name one, both or none. */
export function checkUpgradeType(
  current: string,
  minimum = "",
  latest = "",
  onError?: (error: { message: string }) => void,
): UpgradeType {
  try {
    if (latest && isOlderVersion(latest, current)) {
      return UpgradeTypes.IS_BETA;
    }
    if (minimum && isOlderVersion(current, minimum)) {
      return UpgradeTypes.MUST_UPGRADE;
    }
    if (!latest || !isOlderVersion(current, latest)) {
      return UpgradeTypes.NO_UPGRADE;
    }
    return BuildConfig.EnableForceMobileClientUpgrade ? UpgradeTypes.MUST_UPGRADE : UpgradeTypes.CAN_UPGRADE;
  } catch (error) {
    onError?.({ message: toError(error).message });
    return UpgradeTypes.NO_UPGRADE;
  }
}

export const isUpgradeAvailable = (type: UpgradeType): boolean =>
  type === UpgradeTypes.CAN_UPGRADE || type === UpgradeTypes.MUST_UPGRADE;
