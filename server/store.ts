import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { FileInfoRecord } from "@/model/types/files";
import type {
  ImageMetadataRecord,
  OpenGraphRecord,
  PostMetadata,
  PostProps,
  PostRecord,
} from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { BotRecord } from "@/model/types/roles";
import type { TeamMemberRecord, TeamRecord } from "@/model/types/teams";
import type { UserRecord, UserStatus } from "@/model/types/users";
import type { AccessRule } from "./access_rules";
import { found } from "./api_error";
import type { BerthRequest } from "./berths";
import { PairMap } from "./pair_map";
import type { PasswordHash } from "./passwords";
import type { Picture } from "./pictures";
import type { Poll } from "./polls";
import { randomId } from "./random";
import type { WrongTries } from "./sign_in";

export interface StoredFile {
  info: FileInfoRecord;
  userId: string;
  channelId: string;
  content: Buffer;
}

/** A post with every field that clients may leave out. */
export interface StoredPost extends PostRecord {
  file_ids: string[];
  props: PostProps;
  metadata: Required<PostMetadata>;
}

interface Credentials {
  password: PasswordHash;
  /** With a secret, sign-in also asks for a code. */
  mfaSecret?: string;
}

interface Status {
  status: UserStatus;
  /** Chosen by the person, so that opening or closing the app does not change it. */
  chosen: boolean;
}

/** Everything the server knows, in memory. Records are replaced, never changed in place. */
export class Store {
  newId = randomId;

  readonly users = new Map<string, UserRecord>();
  readonly credentials = new Map<string, Credentials>();
  /** By what was typed as the name, whether there is such an account or not. */
  readonly wrongTries = new Map<string, WrongTries>();
  /** By the id of the user, team or custom emoji that they show. */
  readonly pictures = new Map<string, Picture>();
  readonly statuses = new Map<string, Status>();
  readonly preferences = new PairMap<PreferenceRecord>();
  readonly bots = new Map<string, BotRecord>();
  readonly teams = new Map<string, TeamRecord>();
  /** By team and user. */
  readonly teamMembers = new PairMap<TeamMemberRecord>();
  readonly channels = new Map<string, ChannelRecord>();
  /** By channel and user. */
  readonly channelMembers = new PairMap<ChannelMemberRecord>();
  readonly posts = new Map<string, StoredPost>();
  /** These two by the post that shows them. */
  readonly polls = new Map<string, Poll>();
  readonly berthRequests = new Map<string, BerthRequest>();
  readonly files = new Map<string, StoredFile>();
  readonly emojis = new Map<string, CustomEmojiRecord>();
  /** What linked pages say about themselves, by address. */
  readonly linkPreviews = new Map<string, OpenGraphRecord>();
  readonly pictureSizes = new Map<string, ImageMetadataRecord>();
  /** People from outside with their organisation. */
  readonly outsiders = new Map<string, string>();
  /** By the user who chose the rule and the user whom it concerns. */
  readonly accessRules = new PairMap<AccessRule>();
  /** Pages and pictures outside the API, by path. */
  readonly pages = new Map<string, Pick<Picture, "type" | "content">>();
  /** Where short links lead. */
  readonly redirects = new Map<string, string>();

  private readonly usernames = new Map<string, string>();
  private readonly channelNames = new Map<string, string>();
  private readonly channelPosts = new Map<string, string[]>();
  private readonly threadReplies = new Map<string, string[]>();
  private readonly pendingPosts = new Map<string, string>();
  private readonly postTimes = new Map<string, number>();

  saveUser(user: UserRecord): UserRecord {
    const previous = this.users.get(user.id);
    if (previous) {
      this.usernames.delete(previous.username);
    }
    this.users.set(user.id, user);
    this.usernames.set(user.username, user.id);
    return user;
  }

  user(id: string): UserRecord {
    return found(this.users.get(id), "user");
  }

  findUserByName(username: string): UserRecord | undefined {
    return this.users.get(this.usernames.get(username.toLowerCase()) ?? "");
  }

  bot(id: string): BotRecord {
    return found(this.bots.get(id), "bot");
  }

  team(id: string): TeamRecord {
    return found(this.teams.get(id), "team");
  }

  findTeamByName(name: string): TeamRecord | undefined {
    return [...this.teams.values()].find((team) => team.name === name);
  }

  saveChannel(channel: ChannelRecord): ChannelRecord {
    this.channels.set(channel.id, channel);
    this.channelNames.set(`${channel.team_id} ${channel.name}`, channel.id);
    return channel;
  }

  channel(id: string): ChannelRecord {
    return found(this.channels.get(id), "channel");
  }

  channelMember(channelId: string, userId: string): ChannelMemberRecord {
    return found(this.channelMembers.get(channelId, userId), "channel member");
  }

  findChannelByName(teamId: string, name: string): ChannelRecord | undefined {
    return this.channels.get(this.channelNames.get(`${teamId} ${name}`) ?? "");
  }

  file(id: string): StoredFile {
    return found(this.files.get(id), "file");
  }

  findEmoji(name: string): CustomEmojiRecord | undefined {
    return [...this.emojis.values()].find((emoji) => emoji.name === name);
  }

  post(id: string): StoredPost {
    return found(this.posts.get(id), "post");
  }

  /** Of the posts that the server dates, each comes after those before it. */
  nextPostTime(channelId: string, now: number): number {
    const time = Math.max(now, (this.postTimes.get(channelId) ?? 0) + 1);
    this.postTimes.set(channelId, time);
    return time;
  }

  addPost(post: StoredPost): StoredPost {
    this.posts.set(post.id, post);
    this.place(post, this.channelPosts, post.channel_id);
    if (post.root_id) {
      this.place(post, this.threadReplies, post.root_id);
    }
    if (post.pending_post_id) {
      this.pendingPosts.set(`${post.user_id} ${post.pending_post_id}`, post.id);
    }
    return post;
  }

  findPendingPost(userId: string, pendingPostId: string): StoredPost | undefined {
    return this.posts.get(this.pendingPosts.get(`${userId} ${pendingPostId}`) ?? "");
  }

  /** Ids from the oldest to the newest, deleted posts included. */
  postsOfChannel(channelId: string): readonly string[] {
    return this.channelPosts.get(channelId) ?? [];
  }

  repliesTo(rootId: string): readonly string[] {
    return this.threadReplies.get(rootId) ?? [];
  }

  /** By its time, which may lie before that of others. */
  private place(post: StoredPost, lists: Map<string, string[]>, key: string): void {
    const ids = lists.get(key) ?? [];
    const before = ids.findLastIndex((id) => this.post(id).create_at <= post.create_at);
    ids.splice(before + 1, 0, post.id);
    lists.set(key, ids);
  }
}
