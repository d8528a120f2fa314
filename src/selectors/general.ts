import { createSelector } from "reselect";
import { DEFAULT_MAX_MESSAGE_LENGTH } from "@/model/constants/composer";
import { General } from "@/model/constants/general";
import { RequestStatus } from "@/model/constants/request_status";
import { matchDeepLink } from "@/model/links/url_utils";
import { isMinimumServerVersion } from "@/model/server_version";
import type { StoreState } from "@/state/types/store";

export const getConfig = (state: StoreState) => state.entities.general.config;

const NO_LICENSE: Readonly<Record<string, string | undefined>> = {};

/** No server of ours sends a license. */
export const getLicense = (_state: StoreState) => NO_LICENSE;

export const getServerVersion = (state: StoreState) => state.entities.general.serverVersion;

/** The server URL of the session. */
export const getCurrentUrl = (state: StoreState) => state.entities.general.credentials.url ?? "";

/** Where the link leads that the app was opened with, until it has been followed. */
export const getLaunchLink = (state: StoreState) =>
  matchDeepLink(state.views.root.deepLinkURL, getCurrentUrl(state), getConfig(state).SiteURL);

/** Whether a link is still to lead elsewhere, as far as that can be told before the configuration is there. */
export function isLinkAhead(state: StoreState): boolean {
  const { status } = state.requests.general.config;
  const isReadable = getConfig(state).SiteURL !== undefined || status === RequestStatus.FAILURE;
  return state.views.root.deepLinkURL !== "" && (!isReadable || getLaunchLink(state) !== undefined);
}

export const getSupportedTimezones = (state: StoreState) => state.entities.general.timezones;

/** Whether times are shown in the zone that the user chose. */
export const isTimezoneEnabled = (state: StoreState) => getConfig(state).ExperimentalTimezone === "true";

/** Whether archived channels can be read on, and found. */
export const showsArchivedChannels = (state: StoreState) =>
  getConfig(state).ExperimentalViewArchivedChannels === "true";

interface VersionGate {
  /** The first release, as major and minor number. */
  release: [number, number];
  /** The release whose development and numbered pre-release builds have the feature too. */
  preview: [number, number];
  previewBuild: RegExp;
}

function passesGate(state: StoreState, { release, preview, previewBuild }: VersionGate): boolean {
  const version = getServerVersion(state);
  return (
    isMinimumServerVersion(version, ...release) ||
    (isMinimumServerVersion(version, ...preview) && (version.includes("dev") || previewBuild.test(version)))
  );
}

/** What users may do follows from role definitions. */
export function hasNewPermissions(state: StoreState): boolean {
  return passesGate(state, { release: [4, 9], preview: [4, 8], previewBuild: /^4.8.\d.\d\d\d\d.*$/ });
}

/** Listing and joining teams have permissions of their own. */
export function isCompatibleWithJoinViewTeamPermissions(state: StoreState): boolean {
  return passesGate(state, { release: [5, 10], preview: [5, 8], previewBuild: /^5.8.\d.\d\d\d\d.*$/ });
}

export function canUploadFilesOnMobile(state: StoreState): boolean {
  const { EnableFileAttachments, EnableMobileFileUpload } = getConfig(state);
  return EnableFileAttachments !== "false" && EnableMobileFileUpload !== "false";
}

export function canDownloadFilesOnMobile(state: StoreState): boolean {
  return getConfig(state).EnableMobileFileDownload !== "false";
}

export const getMaxMessageLength = (state: StoreState): number =>
  Number.parseInt(getConfig(state).MaxPostSize ?? "", 10) || DEFAULT_MAX_MESSAGE_LENGTH;

export const getAutolinkedUrlSchemes = createSelector(
  [getConfig],
  ({ CustomUrlSchemes }): readonly string[] =>
    CustomUrlSchemes
      ? [...General.DEFAULT_AUTOLINKED_URL_SCHEMES, ...CustomUrlSchemes.split(",")]
      : General.DEFAULT_AUTOLINKED_URL_SCHEMES,
);

/** Names the present live connection by its beginning; 0 when there is none. */
export const getLiveConnection = ({ websocket }: StoreState): number =>
  websocket.connected ? websocket.lastConnectAt : 0;
