import { createSelector } from "reselect";
import { getAutolinkedUrlSchemes, getConfig } from "@/selectors/general";
import { getCurrentUserMentionKeys } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import type { Dialect } from "@/utils/markdown/message_tree";
import { getScheme } from "@/utils/url_utils";

const DEFAULT_HASHTAG_LENGTH = 3;

const getMinimumHashtagLength = (state: StoreState): number =>
  Number.parseInt(getConfig(state).MinimumHashtagLength || String(DEFAULT_HASHTAG_LENGTH), 10);

/** How the markdown of messages is to be read. */
export const getMarkdownDialect = createSelector(
  [getAutolinkedUrlSchemes, getMinimumHashtagLength, getCurrentUserMentionKeys],
  (schemes, minimumHashtagLength, mentionKeys): Dialect => ({
    urlFilter(url) {
      const scheme = getScheme(url);
      return scheme === undefined || schemes.includes(scheme);
    },
    minimumHashtagLength,
    mentionKeys,
  }),
);
