/*
 * Adds people to channels and teams, takes them out of channels, changes what they want to hear
 * and opens conversations. The functions write to the store first and then announce the change
 * through `events`; joining or leaving a channel also publishes a system post by the one who
 * acted. Joining, leaving and opening stop early when the wanted state is already there, without a
 * second event or post.
 */
import type {
  ChannelMemberRecord,
  ChannelNotifyProps,
  ChannelRecord,
  ChannelType,
} from "@/model/types/channels";
import type { TeamMemberRecord } from "@/model/types/teams";
import { createRule } from "./access_rules";
import type { ChatServer } from "./chat_server";
import { publishPost } from "./posting";
import { addChannelMember, addConversation, addTeamMember, conversationName } from "./records";

/** Where everybody in a team is. */
export const LANDING_CHANNEL = "general";

/** Makes the user a member, by their own wish or by somebody else's, and says so in the channel. */
export function joinChannel(
  server: ChatServer,
  channelId: string,
  userId: string,
  actorId: string,
): ChannelMemberRecord {
  const { store, events } = server;
  const present = store.channelMembers.get(channelId, userId);
  if (present) {
    return present;
  }
  const member = addChannelMember(store, channelId, userId, Date.now());
  // Needs the stored membership, as the event goes to those who are members at this moment, the
  // newcomer included.
  events.userAdded(channelId, userId);
  const { username } = store.user(userId);
  const actor = store.user(actorId).username;
  const own = actorId === userId;
  // `username` in the props is the person who joined by themselves, but the actor when somebody
  // else added them; the new member is then `addedUsername`.
  publishPost(server, {
    channelId,
    userId: actorId,
    type: own ? "system_join_channel" : "system_add_to_channel",
    message: own ? `${username} joined the channel.` : `${username} added to the channel by ${actor}.`,
    props: own ? { username } : { username: actor, addedUserId: userId, addedUsername: username },
  });
  return member;
}

export function leaveChannel(server: ChatServer, channelId: string, userId: string, actorId: string): void {
  const { store, events } = server;
  if (!store.channelMembers.get(channelId, userId)) {
    return;
  }
  // Has to come before the event, which counts on the user being off the channel's list.
  store.channelMembers.delete(channelId, userId);
  events.userRemoved(channelId, userId, actorId);
  const { username } = store.user(userId);
  const own = actorId === userId;
  publishPost(server, {
    channelId,
    userId: actorId,
    type: own ? "system_leave_channel" : "system_remove_from_channel",
    message: own ? `${username} has left the channel.` : `${username} was removed from the channel.`,
    props: own ? { username } : { removedUserId: userId, removedUsername: username },
  });
}

/** What a member wants to hear of the channel; their other devices learn it, too. */
export function setNotifyProps(
  { store, events }: ChatServer,
  channelId: string,
  userId: string,
  changes: ChannelNotifyProps,
): void {
  const member = store.channelMember(channelId, userId);
  // Only the settings named in `changes` are replaced; the others stay as they were.
  const notifyProps = { ...member.notify_props, ...changes };
  const changed = { ...member, notify_props: notifyProps, last_update_at: Date.now() };
  store.channelMembers.set(channelId, userId, changed);
  events.memberUpdated(changed);
}

export function joinTeam(
  server: ChatServer,
  teamId: string,
  userId: string,
  actorId: string,
): TeamMemberRecord {
  const { store, events } = server;
  const present = store.teamMembers.get(teamId, userId);
  // Somebody already in the team returns here, so they are not put back into a landing channel
  // that they have left.
  if (present) {
    return present;
  }
  const member = addTeamMember(store, teamId, userId);
  events.addedToTeam(teamId, userId);
  const landing = store.findChannelByName(teamId, LANDING_CHANNEL);
  // Without a landing channel the membership of the team stands all the same.
  if (landing) {
    joinChannel(server, landing.id, userId, actorId);
  }
  return member;
}

/** The conversation of exactly these people; a new one only when they have none yet. */
export function openConversation(server: ChatServer, type: ChannelType, userIds: string[]): ChannelRecord {
  const { store, events } = server;
  // The name is made from the type and the people, so it serves as the key to an earlier
  // conversation.
  const present = store.findChannelByName("", conversationName(type, userIds));
  if (present) {
    return present;
  }
  const channel = addConversation(store, type, userIds, Date.now());
  if (type === "E") {
    // One rule is made for each direction. With a single id, `second` is the same person as
    // `first`.
    const [first = "", second = first] = userIds;
    createRule(store, first, second, "never");
    createRule(store, second, first, "");
  }
  // Comes after the rules, and relies on the members being stored, since they are the ones who
  // hear it.
  events.conversationAdded(channel);
  return channel;
}
