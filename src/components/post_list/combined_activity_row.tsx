import { useState } from "react";
import { useSelector } from "react-redux";
import { PostRow, type PostRowProps } from "@/components/post/post_row";
import { makeGenerateCombinedPost } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";

interface CombinedActivityRowProps extends Omit<PostRowProps, "post" | "postId"> {
  combinedId: string;
}

/** One row for a run of people who came and went. */
export function CombinedActivityRow({ combinedId, ...rowProps }: CombinedActivityRowProps) {
  const [generateCombinedPost] = useState(() => makeGenerateCombinedPost());
  const post = useSelector((state: StoreState) => generateCombinedPost(state, combinedId));
  return <PostRow {...rowProps} post={post} postId={combinedId} />;
}
