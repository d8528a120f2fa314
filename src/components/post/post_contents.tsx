import { PostFileNames } from "@/components/post/post_file_names";
import { PostMessage } from "@/components/post/post_message";
import type { PostActions } from "@/components/post/use_post_actions";
import { useSurroundings } from "@/components/surroundings";
import { Posts } from "@/model/constants/posts";
import type { PostRecord } from "@/model/types/posts";

interface PostContentsProps {
  post: PostRecord;
  isReply: boolean;
  actions: PostActions;
}

/** What a post says and what hangs on it, from top to bottom. */
export function PostContents({ post, isReply, actions }: PostContentsProps) {
  const { showLongPost } = useSurroundings();
  const fileCount = post.file_ids?.length ?? 0;
  const message = <PostMessage post={post} isReply={isReply} onPress={actions.press} />;
  if (post.state === Posts.POST_DELETED) {
    return message;
  }
  return (
    <>
      {message}
      {fileCount > 0 && !showLongPost && <PostFileNames postId={post.id} fileCount={fileCount} />}
    </>
  );
}
