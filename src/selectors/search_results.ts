import { filterPostIds } from "@/selectors/channels";
import { showsArchivedChannels } from "@/selectors/general";
import { makePreparePostIdsForSearchPosts } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";

/** The rows of what a search has found, but for what lies in channels that the user can't open. */
export function makeGetSearchResultRows() {
  const getArchived = filterPostIds((channel) => channel.delete_at !== 0);
  const prepare = makePreparePostIdsForSearchPosts();
  return (state: StoreState): string[] => {
    const { results } = state.entities.search;
    const hidden = showsArchivedChannels(state) ? [] : getArchived(state, results);
    return prepare(
      state,
      results.filter((id) => !hidden.includes(id)),
    );
  };
}
