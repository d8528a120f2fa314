import { useDispatch } from "react-redux";
import { loadThreadIfNecessary } from "@/actions/channel_posts";
import { selectPost } from "@/actions/post_records";
import { Navigator } from "@/components/navigator/navigator";
import { dismissKeyboard } from "@/platform/keyboard";
import type { Dispatch } from "@/state/types/actions";
import type { PostRecord } from "@/state/types/posts";
import { Telemetry } from "@/utils/telemetry";

/** Opens the thread that a post belongs to. */
export function useThread(): (post: PostRecord) => void {
  const dispatch = useDispatch<Dispatch>();
  return (post) => {
    Telemetry.start(["post_list:thread"]);
    const rootId = post.root_id || post.id;
    dismissKeyboard();
    dispatch(loadThreadIfNecessary(rootId));
    dispatch(selectPost(rootId));
    Navigator.showModal({ screen: "Thread", passProps: { channelId: post.channel_id, rootId } });
  };
}
