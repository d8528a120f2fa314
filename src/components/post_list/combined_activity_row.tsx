import { useState } from "react";
import { PostRow, type PostRowProps } from "@/components/post/post_row";
import { useSelector } from "@/components/store_hooks";
import { makeGenerateCombinedPost } from "@/selectors/post_list";

/** One row for a run of people who came and went; the id names all their posts. */
export function CombinedActivityRow(props: PostRowProps) {
  const [generateCombinedPost] = useState(() => makeGenerateCombinedPost());
  const post = useSelector((state) => generateCombinedPost(state, props.postId));
  return <PostRow {...props} post={post} />;
}
