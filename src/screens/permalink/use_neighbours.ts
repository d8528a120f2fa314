import { useEffect, useState } from "react";
import { loadNeighbours, NEIGHBOUR_COUNT } from "@/actions/posts/neighbours";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useLastDefined } from "@/components/use_last_defined";
import { getPost, makeGetPostIdsAroundPost } from "@/selectors/posts";

const COUNTS = { postsBeforeCount: NEIGHBOUR_COUNT, postsAfterCount: NEIGHBOUR_COUNT };
const NO_IDS: string[] = [];

type LoadState = "loading" | "loaded" | "failed" | "refused";

/** A post and those around it, newest first, which are loaded unless most of them are here. */
export function useNeighbours(postId: string) {
  const dispatch = useDispatch();
  const [getPostIds] = useState(() => makeGetPostIdsAroundPost());
  // The others stay when the post itself is deleted.
  const [postIds = NO_IDS] = useLastDefined(
    useSelector((state) => getPostIds(state, postId, getPost(state, postId)?.channel_id ?? "", COUNTS)),
  );
  const [loadState, setLoadState] = useState<LoadState>(
    postIds.length < NEIGHBOUR_COUNT ? "loading" : "loaded",
  );
  const isLoading = loadState === "loading";
  useEffect(() => {
    if (isLoading) {
      void dispatch(loadNeighbours(postId)).then(({ error }) => {
        const { status_code: code = 0 } = error ?? {};
        setLoadState(!error ? "loaded" : code >= 400 && code < 500 ? "refused" : "failed");
      });
    }
  }, [dispatch, postId, isLoading]);
  return {
    postIds,
    // What is here can be read whatever has become of the rest.
    loadState: postIds.length > 0 && !isLoading ? ("loaded" as const) : loadState,
    retry: () => setLoadState("loading"),
  };
}
