import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { FileInfoRecord } from "@/model/types/files";
import type { ChoiceOption } from "@/model/types/integrations";

export interface ReactionRecord {
  user_id: string;
  post_id: string;
  emoji_name: string;
  create_at?: number;
}

interface OpenGraphImage {
  url?: string;
  secure_url?: string;
  type?: string;
  width?: number;
  height?: number;
}

/** What a linked page says about itself. */
export interface OpenGraphRecord {
  type?: string;
  url?: string;
  title?: string;
  description?: string;
  site_name?: string;
  images?: OpenGraphImage[];
}

export interface PostEmbedRecord {
  /** Only "opengraph" is acted on. */
  type: string;
  url?: string;
  data?: OpenGraphRecord;
}

export interface ImageMetadataRecord {
  width: number;
  height: number;
  format?: string;
  frame_count?: number;
}

export interface PostMetadata {
  embeds?: PostEmbedRecord[];
  /** By the image's URL. */
  images?: Record<string, ImageMetadataRecord>;
  emojis?: CustomEmojiRecord[];
  files?: FileInfoRecord[];
  reactions?: ReactionRecord[];
}

export interface AttachmentActionRecord {
  id?: string;
  name?: string;
  /** "select" for a menu, anything else for a button. */
  type?: string;
  data_source?: string;
  options?: ChoiceOption[];
  default_option?: string;
  cookie?: string;
}

export interface AttachmentFieldRecord {
  title?: string;
  value?: string;
  /** May share its row. */
  short?: boolean;
}

export interface MessageAttachmentRecord {
  pretext?: string;
  color?: string;
  author_name?: string;
  author_link?: string;
  author_icon?: string;
  title?: string;
  title_link?: string;
  thumb_url?: string;
  text?: string;
  fields?: AttachmentFieldRecord[];
  actions?: AttachmentActionRecord[];
  image_url?: string;
}

/** Whom a message has mentioned though they can't read it. Ids and usernames are in the same order. */
export interface UsersNotInChannel {
  user_ids?: string[];
  usernames?: string[];
  /** Newer servers also name people who can't be added, and say here whom that leaves. */
  not_in_channel_user_ids?: string[];
  not_in_channel_usernames?: string[];
  /** Those who can't be added: they are in none of the groups that the channel is for. */
  not_in_groups_usernames?: string[];
}

/** Extra fields of a post; integrations add what they like. */
export interface PostProps {
  from_webhook?: string;
  use_user_icon?: string;
  /** Meant as texts. Anybody can write such props, and no server looks at what is in them. */
  override_username?: unknown;
  override_icon_url?: unknown;
  remove_link_preview?: string;
  attachments?: MessageAttachmentRecord[];
  /** The channels that the message names, by name; all that is known of those that the reader isn't in. */
  channel_mentions?: Record<string, { display_name: string }>;
  add_channel_member?: UsersNotInChannel;
  [field: string]: unknown;
}

/** Times are milliseconds since the epoch. */
export interface PostRecord {
  /** The pending id until the server has confirmed the post. */
  id: string;
  create_at: number;
  update_at: number;
  edit_at: number;
  delete_at: number;
  is_pinned?: boolean;
  user_id: string;
  channel_id: string;
  /** Empty for a root post. */
  root_id: string;
  parent_id: string;
  message: string;
  /** Empty for an ordinary post. */
  type: string;
  props?: PostProps;
  hashtags?: string;
  file_ids?: string[];
  has_reactions?: boolean;
  /** The id under which the sending client first showed the post. */
  pending_post_id?: string;
  metadata?: PostMetadata;
  /** "DELETED" on the stub that a deleted post leaves, empty on a post that is back because nobody else saw it go. */
  state?: "" | "DELETED";
  /** Sending failed; the row offers to retry. */
  failed?: boolean;
}

/** Who did one thing, or to whom the actor did it. */
export interface UserActivityMessage {
  postType: string;
  /** Targets that are known only by name stand before the ids. */
  userIds: string[];
  actorId?: string;
}

export interface UserActivityData {
  allUserIds: string[];
  allUsernames: string[];
  messageData: UserActivityMessage[];
}

/** The post that a row shows for a run of joins, leaves, additions and removals. */
export interface CombinedUserActivityPost extends PostRecord {
  props: PostProps & { messages: string[]; user_activity: UserActivityData | undefined };
  /** Newest first, as are the posts. */
  system_post_ids: string[];
  user_activity_posts: PostRecord[];
}

export type PostsById = Readonly<Record<string, PostRecord>>;

/** A page of posts as the server sends it; the order is newest first. */
export interface PostList {
  order: string[];
  posts: Record<string, PostRecord>;
}

/**
 * A loaded stretch of a channel's history, in which nothing is missing. None is empty, no two meet or overlap in time,
 * and one at most is recent. Posts that the server doesn't have lie in that one, where people look for them.
 */
export interface PostBlock {
  /** Newest first. */
  order: string[];
  /** It reaches the channel's newest post. */
  recent: boolean;
}

export type MessageKind = "post" | "comment";

export interface MessageHistory {
  /** Oldest first. */
  messages: string[];
  index: Record<MessageKind, number>;
}

export interface PostsState {
  posts: Record<string, PostRecord>;
  pendingPostIds: string[];
  /** A channel that is absent was never loaded; one with an empty list holds no posts. */
  postsInChannel: Record<string, PostBlock[]>;
  postsInThread: Record<string, string[]>;
  /** By post id, then by user id and emoji name joined with a hyphen. */
  reactions: Record<string, Record<string, ReactionRecord>>;
  openGraph: Record<string, OpenGraphRecord>;
  messagesHistory: MessageHistory;
  expandedURLs: Record<string, string>;
  selectedPostId: string;
  currentFocusedPostId: string;
}
