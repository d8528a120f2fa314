import { useState } from "react";
import { useSelector } from "react-redux";
import { PostRow, type PostRowProps } from "@/components/post/post_row";
import { makeGenerateCombinedPost } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";

/** One row for a run of people who came and went; the id names all their posts. */
export function CombinedActivityRow(props: PostRowProps) {
  const [generateCombinedPost] = useState(() => makeGenerateCombinedPost());
  const post = useSelector((state: StoreState) => generateCombinedPost(state, props.postId));
  return <PostRow {...props} post={post} />;
}
