/*
 * Shows a collection of posts that the caller defines by two functions: load fetches them, and
 * getPostIds reads their ids from the store. The loaded posts don't come back through load's
 * result: they arrive by way of the store, where prepare turns the ids into rows, with lines for
 * the days among them. The status from useLoad chooses between failure, placeholder and list.
 */
import { LegendList } from "@legendapp/list/react-native";
import { useLayoutEffect, useState } from "react";
import type { AsyncOperation } from "@/actions/conventions";
import { clearSearch } from "@/actions/search/search";
import { ChannelLoadingPlaceholder } from "@/components/channel_loading_placeholder";
import { FailedNetworkAction } from "@/components/failed_network_action";
import { FoundPostRow } from "@/components/found_posts/found_post_row";
import { FoundPosts } from "@/components/found_posts/found_posts";
import { NoResults, type NoResultsProps } from "@/components/no_results";
import { useDispatch, useSelector } from "@/components/store_hooks";
import type { PostListKind } from "@/components/surroundings";
import { useLoad } from "@/components/use_load";
import { useReconnect } from "@/components/use_reconnect";
import { isDateLine } from "@/model/posts/post_list_items";
import { listProps } from "@/platform/views/list_props";
import { makePreparePostIdsForSearchPosts } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";

interface PostCollectionProps {
  list: PostListKind;
  /**
   * Runs inside a store selector, so it must be free of side effects and cheap to repeat.
   */
  getPostIds: (state: StoreState) => readonly string[];
  load: () => AsyncOperation<unknown>;
  /** What to say when there are no posts. */
  noResults: NoResultsProps;
}

/** Posts that have something in common, loaded each time that they are opened, and after each break of the connection. */
export function PostCollection({ list, getPostIds, load, noResults }: PostCollectionProps) {
  const dispatch = useDispatch();
  // The initializer makes one selector for this collection and keeps it while it is mounted,
  // instead of a new one in each render.
  const [prepare] = useState(() => makePreparePostIdsForSearchPosts());
  const rows = useSelector((state) => prepare(state, getPostIds(state)));
  // Turns the outcome into a boolean for useLoad: true when the action came back without an error.
  const { status, ask } = useLoad(async () => !(await dispatch(load())).error);
  // Before anything is seen of what an earlier load has left.
  useLayoutEffect(() => {
    // Dispatched before the load starts, as a later clearing could take away what the load has
    // brought.
    void dispatch(clearSearch());
    void ask();
  }, []);
  useReconnect(ask);

  const content = () => {
    switch (status) {
      case "failed":
        return <FailedNetworkAction onRetry={ask} />;
      case "loading":
        return <ChannelLoadingPlaceholder />;
      default:
        // Reached once the load is neither failed nor running, so an empty list here means that
        // nothing was found.
        return rows.length === 0 ? (
          <NoResults {...noResults} />
        ) : (
          <LegendList
            data={rows}
            renderItem={({ item }) => <FoundPostRow id={item} />}
            keyExtractor={(id) => id}
            getItemType={(id) => (isDateLine(id) ? "line" : "post")}
            estimatedItemSize={70}
            {...listProps()}
          />
        );
    }
  };
  return <FoundPosts list={list}>{content()}</FoundPosts>;
}
