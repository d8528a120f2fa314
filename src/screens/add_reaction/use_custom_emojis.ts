/*
 * Fetches pages of 200 and keeps the number of the next page in the store, while isComplete
 * belongs to one picker.
 */
import { useRef, useState } from "react";
import { getCustomEmojis } from "@/actions/posts/emojis";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { isMinimumServerVersion } from "@/model/server_version";
import { getConfig, getServerVersion } from "@/selectors/general";
import { ViewActionTypes } from "@/state/action_types/views";
import type { StoreState } from "@/state/types/store";

const PAGE_SIZE = 200;

const hasPages = (state: StoreState): boolean =>
  getConfig(state).EnableCustomEmoji === "true" && isMinimumServerVersion(getServerVersion(state), 4, 7);

const getPage = (state: StoreState): number => state.views.emoji.emojiPickerCustomPage;

/** Loads the server's own emoji page by page. What one picker has loaded, the next one has, too. */
export function useCustomEmojis() {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const canLoad = useSelector(hasPages);
  const [isComplete, setIsComplete] = useState(false);
  // A ref changes at once, without a render, so a second call during a request sees it and
  // returns.
  const isLoading = useRef(false);
  const hasMore = canLoad && !isComplete;

  const loadMore = async () => {
    if (!hasMore || isLoading.current) {
      return;
    }
    isLoading.current = true;
    const { data } = await dispatch(getCustomEmojis(getPage(getState()), PAGE_SIZE));
    isLoading.current = false;
    // A short page is the last. With 450 emoji, pages 0 and 1 are full and raise the counter to 2,
    // then page 2 brings 50 and ends the loading. Without data nothing changes, so the next call
    // asks for the same page.
    if (data && data.length < PAGE_SIZE) {
      setIsComplete(true);
    } else if (data) {
      dispatch({ type: ViewActionTypes.INCREMENT_EMOJI_PICKER_PAGE });
    }
  };
  const loadFirst = () => {
    if (getPage(getState()) === 0) {
      void loadMore();
    }
  };
  return { hasMore, loadMore, loadFirst };
}
