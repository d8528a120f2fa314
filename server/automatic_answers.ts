/*
 * Reacts to a new post in two ways, which the channel's type keeps apart. In channels of type "O"
 * or "P" the author learns which mentioned people are not in the channel; in those of type "D" an
 * absent partner's prepared message is posted in the partner's name.
 */
import type { UserRecord } from "@/model/types/users";
import { partnerId } from "./access_rules";
import type { ChatServer } from "./chat_server";
import { readAtNames } from "./message_text";
import { publishEphemeral, publishPost } from "./posting";
import type { StoredPost } from "./store";

/** What the server says by itself after somebody has posted. */
export function answerAutomatically(server: ChatServer, post: StoredPost): void {
  offerToAddMentioned(server, post);
  sendAutoResponse(server, post);
}

function offerToAddMentioned(
  server: ChatServer,
  { channel_id, user_id, message, root_id }: StoredPost,
): void {
  const { store } = server;
  const { team_id, type } = store.channel(channel_id);
  if (type !== "O" && type !== "P") {
    return;
  }
  // Keyed by id, so somebody mentioned twice is listed once.
  const absent = new Map<string, UserRecord>();
  for (const name of readAtNames(message)) {
    const user = store.findUserByName(name);
    // Names that belong to nobody, or to somebody outside the team, are passed over without a
    // word.
    if (user && store.teamMembers.get(team_id, user.id) && !store.channelMembers.get(channel_id, user.id)) {
      absent.set(user.id, user);
    }
  }
  if (absent.size === 0) {
    return;
  }
  // Keys and values of a Map come in the same order, so each id has the same position as its
  // username.
  const userIds = [...absent.keys()];
  const usernames = Array.from(absent.values(), (user) => user.username);
  // The client removes the post of this id once it has added the people: it must be the notice itself.
  const id = store.newId();
  const people = {
    post_id: id,
    user_ids: userIds,
    usernames,
    not_in_channel_user_ids: userIds,
    not_in_channel_usernames: usernames,
    not_in_groups_usernames: [],
  };
  const names = usernames.map((username) => `@${username}`).join(", ");
  const notice = `${names} did not get notified by this mention because they are not in the channel.`;
  publishEphemeral(server, user_id, channel_id, notice, {
    id,
    rootId: root_id,
    props: { add_channel_member: people },
  });
}

function sendAutoResponse(server: ChatServer, { channel_id, user_id, type }: StoredPost): void {
  const { store } = server;
  const channel = store.channel(channel_id);
  // The automatic answer has a type of its own, so even if it is handed back here it gets no
  // answer, and two absent people can't keep answering each other.
  if (channel.type !== "D" || type !== "") {
    return;
  }
  const partner = store.user(partnerId(channel, user_id));
  const { auto_responder_active, auto_responder_message = "" } = partner.notify_props ?? {};
  const isAway = store.statuses.get(partner.id)?.status === "ooo";
  // Status and switch must agree, and an empty message sends nothing. The last test matters in a
  // chat with oneself, where partnerId returns the author.
  if (isAway && auto_responder_active === "true" && auto_responder_message && partner.id !== user_id) {
    publishPost(server, {
      channelId: channel_id,
      userId: partner.id,
      message: auto_responder_message,
      type: "system_auto_responder",
    });
  }
}
