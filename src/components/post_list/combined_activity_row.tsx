import { useState } from "react";
import { useSelector } from "react-redux";
import { Post, type PostProps } from "@/components/post/post";
import { makeGenerateCombinedPost } from "@/selectors/post_list";
import type { StoreState } from "@/state/types/store";

interface CombinedActivityRowProps extends Omit<PostProps, "post" | "postId"> {
  combinedId: string;
}

/** One row for a run of people who came and went. */
export function CombinedActivityRow({ combinedId, ...rowProps }: CombinedActivityRowProps) {
  const [generateCombinedPost] = useState(() => makeGenerateCombinedPost());
  const post = useSelector((state: StoreState) => generateCombinedPost(state, combinedId));
  return <Post {...rowProps} post={post} postId={combinedId} />;
}
