/*
 * Gathers from the configuration and the current user what the reading of messages depends on. The
 * selector hands back the same dialect object until the schemes, the hashtag length or the mention
 * keys change.
 */
import { createSelector } from "reselect";
import { getScheme } from "@/model/links/url_utils";
import type { Dialect } from "@/model/markdown/message_tree";
import { getAutolinkedUrlSchemes, getConfig } from "@/selectors/general";
import { getCurrentUserMentionKeys } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

const DEFAULT_HASHTAG_LENGTH = 3;

/**
 * An empty setting falls back to 3 just as a missing one does, which ?? would not do.
 */
const getMinimumHashtagLength = (state: StoreState): number =>
  Number.parseInt(getConfig(state).MinimumHashtagLength || String(DEFAULT_HASHTAG_LENGTH), 10);

/** How the markdown of messages is to be read. */
export const getMarkdownDialect = createSelector(
  [getAutolinkedUrlSchemes, getMinimumHashtagLength, getCurrentUserMentionKeys],
  (schemes, minimumHashtagLength, mentionKeys): Dialect => ({
    urlFilter(url) {
      // An address without a scheme passes; one with a scheme must have it in the list, so "git"
      // needs the server's setting.
      const scheme = getScheme(url);
      return scheme === undefined || schemes.includes(scheme);
    },
    minimumHashtagLength,
    mentionKeys,
  }),
);
