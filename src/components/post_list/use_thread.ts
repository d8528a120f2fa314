import { loadThreadIfNecessary } from "@/actions/posts/channel_posts";
import { selectPost } from "@/actions/posts/post_records";
import { Navigator } from "@/components/navigator/navigator";
import { useDispatch } from "@/components/store_hooks";
import type { PostRecord } from "@/model/types/posts";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { Telemetry } from "@/utils/telemetry";

/**
 * Opens the thread that a post belongs to: in a stack of its own, or on top of the screen whose `push` is given. Who
 * opens it to write finds the cursor in the text field, where there is a keyboard.
 */
export function useThread(open = Navigator.showModal): (post: PostRecord, startsWriting?: boolean) => void {
  const dispatch = useDispatch();
  return (post, startsWriting) => {
    Telemetry.start(["post_list:thread"]);
    const rootId = post.root_id || post.id;
    dismissKeyboard();
    dispatch(loadThreadIfNecessary(rootId));
    dispatch(selectPost(rootId));
    open({ screen: "Thread", passProps: { channelId: post.channel_id, rootId, startsWriting } });
  };
}
