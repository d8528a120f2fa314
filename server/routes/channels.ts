import type { ChannelRecord } from "@/state/types/channels";
import { notFound } from "../api_error";
import { readableChannel } from "../permissions";
import { readChannel } from "../posting";
import { OK } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

/** Conversations outside any team come with every team's channels: clients have no other source of them. */
function myChannels(store: Store, userId: string, teamId: string): ChannelRecord[] {
  return [...store.channelMembers.inColumn(userId).keys()]
    .map((id) => store.channel(id))
    .filter((channel) => channel.delete_at === 0 && (channel.team_id === teamId || channel.team_id === ""));
}

export const channelRoutes = routes({
  "GET /users/me/teams/:team/channels": ({ server, userId, params }) => {
    return myChannels(server.store, userId, params.team);
  },
  "GET /users/me/teams/:team/channels/members": ({ server: { store }, userId, params }) => {
    return myChannels(store, userId, params.team).map(({ id }) => store.channelMembers.get(id, userId));
  },
  "GET /channels/:channel": ({ server, userId, params }) =>
    readableChannel(server.store, userId, params.channel),
  "GET /channels/:channel/members/:user": ({ server: { store }, userId, params }) => {
    readableChannel(store, userId, params.channel);
    const member = store.channelMembers.get(params.channel, params.user);
    if (!member) {
      throw notFound("channel member");
    }
    return member;
  },
  "GET /channels/:channel/stats": ({ server: { store }, userId, params }) => {
    const { id } = readableChannel(store, userId, params.channel);
    return { channel_id: id, member_count: store.channelMembers.inRow(id).size };
  },
  "POST /channels/members/me/view": ({ server: { store, events }, userId, body }) => {
    const fields = body.fields();
    const channelIds = [fields.optionalText("channel_id"), fields.optionalText("prev_channel_id")];
    for (const channelId of channelIds) {
      if (store.channelMembers.get(channelId, userId)) {
        readChannel(store, channelId, userId, Date.now());
        events.channelViewed(channelId, userId);
      }
    }
    return OK;
  },
});
