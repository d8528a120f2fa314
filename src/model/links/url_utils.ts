import { DeepLinkTypes } from "@/model/constants/deep_links";
import { Files } from "@/model/constants/files";
import { BuildConfig } from "@/platform/build_config";

export type DeepLinkMatch =
  | { type: typeof DeepLinkTypes.CHANNEL; teamName: string; channelName: string }
  | { type: typeof DeepLinkTypes.PERMALINK; teamName: string; postId: string };

const APP_SCHEME = "corvane:/";

export const escapeRegex = (text: string): string => text.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");

/** A link into the chat, which the app opens itself. Both addresses must be known. */
export function matchDeepLink(
  url: string | undefined,
  serverUrl: string | undefined,
  siteUrl: string | undefined,
): DeepLinkMatch | undefined {
  if (!url || !serverUrl || !siteUrl) {
    return undefined;
  }
  const prefix = `^(?:${[APP_SCHEME, serverUrl, siteUrl].map(escapeRegex).join("|")})?/([^/]+)`;
  const [, channelTeam, channelName] = new RegExp(`${prefix}/channels/(\\S+)`).exec(url) ?? [];
  if (channelTeam && channelName) {
    return { type: DeepLinkTypes.CHANNEL, teamName: channelTeam, channelName };
  }
  const [, teamName, postId] = new RegExp(`${prefix}/pl/(\\w+)`).exec(url) ?? [];
  return teamName && postId ? { type: DeepLinkTypes.PERMALINK, teamName, postId } : undefined;
}

export function isValidUrl(url = ""): boolean {
  return /^https?:\/\//i.test(url);
}

export function stripTrailingSlashes(url = ""): string {
  return url.replaceAll(" ", "").replace(/^\/+|\/+$/g, "");
}

export function removeProtocol(url = ""): string {
  return url.replace(/^(?:\w+:)?\/\//, "");
}

export function normalizeProtocol(url: string): string {
  const end = url.indexOf(":");
  return end === -1 ? url : url.slice(0, end).toLowerCase() + url.slice(end);
}

export function getScheme(url: string): string | undefined {
  return /([a-z0-9+.-]+):/i.exec(url)?.[1];
}

/** Up to the first sign that no host has in its name. */
const WRITTEN_HOST = /(?:https?:\/\/|www\.)[\p{L}\p{N}.-]*[\p{L}\p{N}]/iu;

/** Russian letters that look like Latin ones. */
const LOOKALIKES = /^[асеһіјӏорԛѕԝхуԁ\d-]+$/i;

/** Whether a host looks like another one, such as "bank" with a Russian "а". */
const isDisguised = (host: string): boolean =>
  host
    .split(/[./:]/)
    .some(
      (part) => /[\p{sc=Cyrillic}\p{sc=Greek}]/u.test(part) && (/[a-z]/i.test(part) || LOOKALIKES.test(part)),
    );

function getHost(url: string): string {
  return URL.canParse(url) ? new URL(url).hostname.replace(/^www\./, "") : "";
}

/** Where a link leads whose words are, or look like, the address of another place; nothing for all other links. */
export function findHiddenHost(words: string, href: string): string {
  const written = WRITTEN_HOST.exec(words.replace(/\p{Cf}/gu, ""))?.[0] ?? "";
  const shown = getHost(written.replace(/^www/i, "http://www"));
  const host = getHost(href);
  const isSame = host === shown || host.endsWith(`.${shown}`);
  return shown === "" || (isSame && !isDisguised(written)) ? "" : host;
}

const INLINE_CODE = /`[^`]*`/g;
const INLINE_IMAGE = /!\[[^[\]]*\]\([^()]*\)/g;
const FIRST_LINK = /(?:^|\s|<br\/?>)((?:https?|ftp):\/\/[-A-Z0-9+&’@#/%?=()~_|!:,.;]*[-A-Z0-9+&@#/%=()~_|])/i;

/** The link whose preview a message shows; code and pictures have none. */
export function extractFirstLink(message: string): string {
  return FIRST_LINK.exec(message.replace(INLINE_CODE, "").replace(INLINE_IMAGE, ""))?.[1] ?? "";
}

const IMAGE_ENDING = new RegExp(`[.=](?:${Files.IMAGE_TYPES.join("|")})$`);

export function isImageLink(url: string): boolean {
  return IMAGE_ENDING.test(url.replace(/\?.*/s, ""));
}

const MAIN = escapeRegex(BuildConfig.VideoServiceDomain);
const SHORT = escapeRegex(BuildConfig.VideoServiceShortDomain);

const VIDEO_HOST = "^https?://(?:www\\.|m\\.)?";

const VIDEO_LINK = new RegExp(
  `${VIDEO_HOST}(?:${MAIN}/(?:v/|(?:watch|embed/watch)(?:/|.*v=)|embed/|user/[^/]+/u/\\d/)|${SHORT}/)([^#&?]*)`,
);
const VIDEO_IDS = [`${MAIN}/watch\\?\\S*\\bv=`, `${MAIN}/embed/`, `${SHORT}/`].map(
  (address) => new RegExp(`${VIDEO_HOST}${address}([\\w-]{6,11})`),
);

export function isYoutubeLink(url: string): RegExpExecArray | null {
  return VIDEO_LINK.exec(url.trim());
}

export function getYouTubeVideoId(url: string): string {
  return VIDEO_IDS.map((pattern) => pattern.exec(url.trim())?.[1]).find((id) => id !== undefined) ?? "";
}
