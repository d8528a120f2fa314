/*
 * Composes addresses for files, pictures, emojis and the websocket as plain strings. The private
 * helpers add the base route of the shared restClient and, where wanted, a query.
 */
import { ifSet, path } from "@/client/request";
import { restClient } from "@/client/rest_client";
import { buildQueryString } from "@/utils/query_string";

/**
 * Reads the base route anew at each call, so an address built earlier does not follow a later
 * change of server.
 */
const base = (route: string): string => restClient.getBaseRoute() + route;

/** A new picture has a new address, so that no cache shows the old one. */
const picture = (route: string, lastUpdate?: number): string =>
  base(route) + buildQueryString({ _: ifSet(lastUpdate) });

/**
 * The query is expected without its question mark: "/files/f1" with "a=1" ends in "/files/f1?a=1".
 * An empty or absent query leaves the route bare.
 */
const file = (route: string, query?: string): string => base(query ? `${route}?${query}` : route);

/** Addresses for those who build or show them themselves; nothing is sent. */
export const urls = {
  getUserRoute: (userId: string) => base(path`/users/${userId}`),
  getFilesRoute: () => base("/files"),
  getWebSocketUrl: () => base("/websocket"),
  getFileUrl: (fileId: string, query?: string) => file(path`/files/${fileId}`, query),
  getFileThumbnailUrl: (fileId: string, query?: string) => file(path`/files/${fileId}/thumbnail`, query),
  getFilePreviewUrl: (fileId: string, query?: string) => file(path`/files/${fileId}/preview`, query),
  getBrandImageUrl: (timestamp: number) => base(`/brand/image?t=${timestamp}`),
  getProfilePictureUrl: (userId: string, lastUpdate?: number) =>
    picture(path`/users/${userId}/image`, lastUpdate),
  getDefaultProfilePictureUrl: (userId: string) => base(path`/users/${userId}/image/default`),
  getContactPictureUrl: (userId: string, contactId: string, lastUpdate?: number) =>
    picture(path`/users/${userId}/contacts/${contactId}/avatar`, lastUpdate),
  getTeamIconUrl: (teamId: string, lastUpdate?: number) => picture(path`/teams/${teamId}/image`, lastUpdate),
  // Starts from the server's url and not from the base route. The extension is added here, so the
  // file name comes without it.
  getSystemEmojiImageUrl: (fileName: string) => `${restClient.url}/static/emoji/${fileName}.png`,
  getCustomEmojiImageUrl: (emojiId: string) => base(path`/emoji/${emojiId}/image`),
};
