/*
 * Loads custom emoji from the server into the store: by name, by the names in a text, by search,
 * or page by page. A text is first reduced to the names that are neither system emoji, nor held,
 * nor noted as unknown, and each of these is then looked up on its own. Lists go through one
 * shared loader, which can also fetch the makers. Lookups by name, search and autocompletion
 * answer with nothing, and without a request, when the server is older than 4.7.
 */
import { type AsyncOperation, callServer, logError } from "@/actions/conventions";
import { getMissingProfilesByIds } from "@/actions/people/missing_people";
import { Vadivi4 } from "@/client/vadivi4";
import { Emoji } from "@/model/constants/emojis";
import { General } from "@/model/constants/general";
import { EmojiIndicesByAlias } from "@/model/emojis/emoji_data";
import { parseNeededCustomEmojisFromText } from "@/model/emojis/emoji_utils";
import { isMinimumServerVersion } from "@/model/server_version";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { ReportedError } from "@/model/types/errors";
import * as selectors from "@/selectors/emojis";
import { EmojiTypes } from "@/state/action_types/emojis";

/** The emoji that need no server, by name. */
export const systemEmojis: ReadonlyMap<string, unknown> = EmojiIndicesByAlias;

const canFindByName = () => isMinimumServerVersion(Vadivi4.getServerVersion(), 4, 7);

/** A name that the server doesn't know is noted, so that nobody asks for it again. */
export function getCustomEmojiByName(name: string): AsyncOperation<Partial<CustomEmojiRecord>> {
  return async (dispatch) => {
    if (!canFindByName()) {
      return { data: {} };
    }
    // Taken before the request, so that the check after it concerns the session in which the
    // lookup began.
    const session = Vadivi4.sessionSignal;
    const result = await dispatch(
      callServer({
        call: () => Vadivi4.getCustomEmojiByName(name),
        records: (data) => [{ type: EmojiTypes.RECEIVED_CUSTOM_EMOJI, data }],
        // Only a 404 proves that the name is unknown. After any other error it stays unmarked and
        // can be asked for again.
        failureRecords: (error: ReportedError) =>
          error.status_code === 404 ? [{ type: EmojiTypes.CUSTOM_EMOJI_DOES_NOT_EXIST, data: name }] : [],
        isSilent: true,
      }),
    );
    // The call is silent, so real errors are logged here. A 404 is an ordinary answer, and an
    // error after the session was aborted is not worth a report; the caller gets both in the
    // result all the same.
    if (result.error && result.error.status_code !== 404 && !session.aborted) {
      dispatch(logError(result.error));
    }
    return result;
  };
}

export function getCustomEmojisByName(names: readonly string[] = []): AsyncOperation {
  return async (dispatch) => {
    // The lookups run side by side and their results are dropped, so the answer is true even if
    // some ended in an error.
    await Promise.all(names.map((name) => dispatch(getCustomEmojiByName(name))));
    return { data: true };
  };
}

export function getCustomEmojisInText(text = ""): AsyncOperation {
  return async (dispatch, getState) => {
    const state = getState();
    const names = parseNeededCustomEmojisFromText(
      text,
      systemEmojis,
      selectors.getCustomEmojisByName(state),
      state.entities.emojis.nonExistentEmoji,
    );
    return dispatch(getCustomEmojisByName([...names]));
  };
}

/** Loads the people who made the emoji. */
export function loadProfilesForCustomEmojis(emojis: CustomEmojiRecord[]): AsyncOperation {
  return async (dispatch) => {
    await dispatch(getMissingProfilesByIds(emojis.map((emoji) => emoji.creator_id)));
    return { data: true };
  };
}

function loadEmojis(
  load: () => Promise<CustomEmojiRecord[]>,
  loadUsers = false,
): AsyncOperation<CustomEmojiRecord[]> {
  return async (dispatch) => {
    const result = await dispatch(
      callServer({ call: load, records: (data) => [{ type: EmojiTypes.RECEIVED_CUSTOM_EMOJIS, data }] }),
    );
    if (loadUsers && result.data) {
      // Not awaited: the emoji are returned while their makers may still be on the way.
      dispatch(loadProfilesForCustomEmojis(result.data));
    }
    return result;
  };
}

const findEmojis: typeof loadEmojis = (find, loadUsers) =>
  canFindByName() ? loadEmojis(find, loadUsers) : async () => ({ data: [] });

export const getCustomEmojis = (
  page?: number,
  perPage: number = General.PAGE_SIZE_DEFAULT,
  sort: string = Emoji.SORT_BY_NAME,
  loadUsers?: boolean,
) => loadEmojis(() => Vadivi4.getCustomEmojis(page, perPage, sort), loadUsers);

export const searchCustomEmojis = (term: string, options?: Record<string, unknown>, loadUsers?: boolean) =>
  findEmojis(() => Vadivi4.searchCustomEmoji(term, options), loadUsers);

export const autocompleteCustomEmojis = (name: string) =>
  findEmojis(() => Vadivi4.autocompleteCustomEmoji(name));

/**
 * A page that isn't full is taken for the last one, so perPage must be above zero and no more than
 * the server gives at once. With four emoji and a perPage of 2, the pages hold 2, 2 and 0.
 */
async function readAllPages(perPage: number): Promise<CustomEmojiRecord[]> {
  const emojis: CustomEmojiRecord[] = [];
  for (let page = 0; ; page += 1) {
    const found = await Vadivi4.getCustomEmojis(page, perPage, Emoji.SORT_BY_NAME);
    emojis.push(...found);
    if (found.length < perPage) {
      return emojis;
    }
  }
}

/** Starts from none, also when the server then fails. */
export function getAllCustomEmojis(perPage: number = General.PAGE_SIZE_MAXIMUM): AsyncOperation {
  return async (dispatch) => {
    dispatch({ type: EmojiTypes.CLEAR_CUSTOM_EMOJIS });
    // All pages count as one call, so a failure on a later page stores nothing of the earlier
    // ones.
    const { error } = await dispatch(loadEmojis(() => readAllPages(perPage)));
    return error ? { error } : { data: true };
  };
}
