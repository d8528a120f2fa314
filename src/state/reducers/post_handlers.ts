import type { PostRecord } from "@/model/types/posts";
import { ChannelTypes } from "@/state/action_types/channels";
import { PostTypes } from "@/state/action_types/posts";
import type { Handlers } from "@/state/reducers/create_reducer";
import type { ActionRecord } from "@/state/types/actions";

/** Posts as the server sent them, with all their metadata, whether one or many have come. */
export function onReceivedPosts<State, Context extends unknown[]>(
  receive: (state: State, posts: PostRecord[], ...context: Context) => State,
): Handlers<State, Context> {
  return {
    [PostTypes.RECEIVED_NEW_POST]: (state, { data }, ...context) => receive(state, [data], ...context),
    [PostTypes.RECEIVED_POST]: (state, { data }, ...context) => receive(state, [data], ...context),
    [PostTypes.RECEIVED_POSTS]: (state, { data }, ...context) =>
      receive(state, Object.values(data.posts), ...context),
  };
}

/** A channel that the user has left, or that is archived where nobody reads on. */
export function onLostChannel<State, Context extends unknown[]>(
  drop: (state: State, channelId: string, ...context: Context) => State,
): Handlers<State, Context> {
  const handle = (
    state: State,
    { data }: ActionRecord<"LEAVE_CHANNEL" | "RECEIVED_CHANNEL_DELETED" | "DELETE_CHANNEL_SUCCESS">,
    ...context: Context
  ) => (data.viewArchivedChannels ? state : drop(state, data.id, ...context));
  return {
    [ChannelTypes.LEAVE_CHANNEL]: handle,
    [ChannelTypes.RECEIVED_CHANNEL_DELETED]: handle,
    [ChannelTypes.DELETE_CHANNEL_SUCCESS]: handle,
  };
}
