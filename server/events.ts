/*
 * Turns changes in the chat into live events and picks the people who hear them. Each public
 * method builds a payload and hands it to one of the private senders, which resolve a user, a
 * channel or a team to user ids and pass everything on to `sockets.send`. No state is kept here:
 * the members of a channel or team are read from the store at the moment of the call. Callers
 * therefore have to store a membership change before they announce it.
 */
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { InteractiveDialogRecord } from "@/model/types/integrations";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { UserRecord } from "@/model/types/users";
import type { ChatServer } from "./chat_server";
import { profile } from "./permissions";

type Data = Record<string, unknown>;

/** Decides who hears of what. Records travel as JSON texts inside the event, except where clients expect otherwise. */
export class Events {
  /**
   * A function and not the server itself: it is called only inside the methods, so this object can
   * be built before the server is complete.
   */
  constructor(private readonly server: () => ChatServer) {}

  posted(post: PostRecord, mentions: string[], audience?: Iterable<string>): void {
    const { type, name, display_name, team_id } = this.server().store.channel(post.channel_id);
    const data: Data = {
      post: JSON.stringify(post),
      channel_type: type,
      channel_name: name,
      channel_display_name: display_name,
      team_id,
    };
    // The key is left out altogether when nobody is mentioned, so a reader must allow for its
    // absence.
    if (mentions.length > 0) {
      data.mentions = JSON.stringify(mentions);
    }
    // A given audience replaces the channel's members and is not added to them. An empty one
    // reaches nobody, as `??` falls back only on undefined or null.
    this.toUsers(audience ?? this.members(post.channel_id), "posted", data, { channel_id: post.channel_id });
  }

  postEdited(post: PostRecord): void {
    this.toChannel(post.channel_id, "post_edited", { post: JSON.stringify(post) });
  }

  postDeleted(post: PostRecord): void {
    this.toChannel(post.channel_id, "post_deleted", { post: JSON.stringify(post) });
  }

  ephemeral(userId: string, post: PostRecord): void {
    const { type, name, team_id } = this.server().store.channel(post.channel_id);
    this.toUser(userId, "ephemeral_message", {
      post: JSON.stringify(post),
      channel_type: type,
      channel_name: name,
      team_id,
    });
  }

  typing(channelId: string, userId: string, parentId: string): void {
    // The typist is left out on all their devices, since the filter goes by user and not by
    // connection.
    const others = this.members(channelId).filter((id) => id !== userId);
    this.toUsers(others, "typing", { user_id: userId, parent_id: parentId }, { channel_id: channelId });
  }

  reactionAdded(reaction: ReactionRecord, channelId: string): void {
    this.toChannel(channelId, "reaction_added", { reaction: JSON.stringify(reaction) });
  }

  reactionRemoved(reaction: ReactionRecord, channelId: string): void {
    this.toChannel(channelId, "reaction_removed", { reaction: JSON.stringify(reaction) });
  }

  emojiAdded(emoji: CustomEmojiRecord): void {
    this.toEverybody("emoji_added", { emoji: JSON.stringify(emoji) });
  }

  channelViewed(channelId: string, userId: string): void {
    // The client recognises its own reading on another device by `user_activity`.
    const broadcast = { user_id: userId, user_activity: userId };
    // Goes through `toUsers` because `toUser` sets only `user_id` in the broadcast, and
    // `user_activity` would be lost.
    this.toUsers([userId], "channel_viewed", { channel_id: channelId }, broadcast);
  }

  channelCreated({ id, team_id, creator_id }: ChannelRecord): void {
    this.toUser(creator_id, "channel_created", { channel_id: id, team_id });
  }

  conversationAdded({ id, type }: ChannelRecord): void {
    this.toChannel(id, type === "E" ? "external_added" : "direct_added", {});
  }

  channelUpdated(channel: ChannelRecord): void {
    this.toChannel(channel.id, "channel_updated", { channel: JSON.stringify(channel) });
  }

  memberUpdated(member: ChannelMemberRecord): void {
    this.toUser(member.user_id, "channel_member_updated", { channelMember: JSON.stringify(member) });
  }

  channelDeleted({ id, team_id, delete_at }: ChannelRecord): void {
    // Addressed to the team, so people who never joined the channel hear of it as well.
    this.toTeam(team_id, "channel_deleted", { channel_id: id, team_id, delete_at });
  }

  userAdded(channelId: string, userId: string): void {
    const { team_id } = this.server().store.channel(channelId);
    // Reaches the newcomer too, provided that the membership is already stored.
    this.toChannel(channelId, "user_added", { user_id: userId, team_id });
  }

  /** To be called when the user is no longer a member. */
  userRemoved(channelId: string, userId: string, removerId: string): void {
    const data = { user_id: userId, channel_id: channelId, remover_id: removerId };
    this.toChannel(channelId, "user_removed", data);
    // The channel's list no longer holds the removed user, so they need an event of their own.
    // While they were still on it, both sends would reach them.
    this.toUser(userId, "user_removed", data);
  }

  addedToTeam(teamId: string, userId: string): void {
    this.toUser(userId, "added_to_team", { team_id: teamId, user_id: userId });
  }

  userUpdated(user: UserRecord): void {
    // This goes to everybody, so it carries what `profile` makes of the record and not the record
    // itself. It is an object here, not a JSON text.
    this.toEverybody("user_updated", { user: profile(user) });
  }

  statusChanged(userId: string, status: string): void {
    this.toEverybody("status_change", { user_id: userId, status });
  }

  preferencesChanged(userId: string, preferences: PreferenceRecord[]): void {
    this.toUser(userId, "preferences_changed", { preferences: JSON.stringify(preferences) });
  }

  preferencesDeleted(userId: string, preferences: PreferenceRecord[]): void {
    this.toUser(userId, "preferences_deleted", { preferences: JSON.stringify(preferences) });
  }

  dialogOpened(userId: string, dialog: InteractiveDialogRecord): void {
    this.toUser(userId, "open_dialog", { dialog: JSON.stringify(dialog) });
  }

  outsideModeChanged(userId: string, otherUserId: string, mode: number): void {
    this.toUser(userId, "outside_mode_change", { otherUser: otherUserId, mode });
  }

  outsidePresenceChanged(userId: string, outsideUserId: string, presence: number): void {
    this.toUser(userId, "outside_presence_change", { outside_user_id: outsideUserId, presence });
  }

  configChanged(config: Record<string, string>): void {
    this.toEverybody("config_changed", { config });
  }

  private members(channelId: string): string[] {
    return [...this.server().store.channelMembers.inRow(channelId).keys()];
  }

  private toUsers(userIds: Iterable<string>, event: string, data: Data, broadcast = {}): void {
    this.server().sockets.send(userIds, { event, data, broadcast });
  }

  private toUser(userId: string, event: string, data: Data): void {
    this.toUsers([userId], event, data, { user_id: userId });
  }

  private toChannel(channelId: string, event: string, data: Data): void {
    this.toUsers(this.members(channelId), event, data, { channel_id: channelId });
  }

  private toTeam(teamId: string, event: string, data: Data): void {
    // `keys()` can be run through only once. That is enough, because the sockets collect the ids
    // in a set before they look at any connection.
    const members = this.server().store.teamMembers.inRow(teamId).keys();
    this.toUsers(members, event, data, { team_id: teamId });
  }

  private toEverybody(event: string, data: Data): void {
    // Means every signed-in connection. The ids of the broadcast are filled in on delivery.
    this.server().sockets.send("everyone", { event, data });
  }
}
