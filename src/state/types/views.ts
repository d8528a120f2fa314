import type { ChannelRecord } from "@/model/types/channels";
import type { FileInfoRecord } from "@/model/types/files";
import type { ChoiceOption } from "@/model/types/integrations";
import type { UserRecord } from "@/model/types/users";

/** A file attached to an unsent message. Once the server has stored it, it has the server's fields too. */
export interface DraftFile extends Partial<FileInfoRecord> {
  clientId: string;
  localPath: string;
  name: string;
  /** Without the dot. */
  extension: string;
  /** The MIME type of a file that is not yet uploaded. */
  type?: string;
  /** The upload is under way. */
  loading: boolean;
  failed?: boolean;
}

/** An unsent message. */
export interface PostDraft {
  draft: string;
  cursorPosition: number;
  files: DraftFile[];
}

/** Where a text is written: in a channel or, with a root post's id, in a thread of it. */
export interface DraftPlace {
  channelId: string;
  rootId: string;
}

/** How far the posts of a channel are known since they were last loaded. */
export interface LastLoad {
  /** By the server's clock. */
  time: number;
  /** The live connection that has brought everything since, named by its beginning; 0 when there was none. */
  connectedAt: number;
}

export interface ChannelViewState {
  /** By channel id, as are the maps below. */
  drafts: Record<string, PostDraft>;
  loading: boolean;
  refreshing: boolean;
  postVisibility: Record<string, number>;
  loadingPosts: Record<string, boolean>;
  lastGetPosts: Record<string, LastLoad>;
  retryFailed: boolean;
  /** The first post of each channel that was read back to it. */
  firstPostIds: Record<string, string>;
  lastChannelViewTime: Record<string, number>;
  /** The channel whose marker of new messages stays after it is opened. */
  keepChannelIdAsUnread: { id: string; hadMentions: boolean } | null;
}

interface ThreadViewState {
  /** By root post id. */
  drafts: Record<string, PostDraft>;
  /** By root post id, the beginning of the live connection during which the thread was loaded. */
  loadedDuring: Record<string, number>;
}

/** Somebody, a channel, or one of the options. */
export type SelectorChoice = UserRecord | ChannelRecord | ChoiceOption;

/** The choice list that the selector screen shows. */
export interface SelectedMenuAction {
  /** "users" or "channels"; otherwise the options are offered. */
  dataSource?: string;
  onSelect?: (choice: SelectorChoice) => void;
  options?: readonly ChoiceOption[] | null;
}

export interface ViewsState {
  /** The banner text that the user dismissed. */
  announcement: string;
  channel: ChannelViewState;
  clientUpgrade: { lastUpdateCheck: number };
  extension: { selectedTeamId: string };
  i18n: { locale: string };
  login: { loginId: string; password: string };
  /** Most recent first. */
  recentEmojis: string[];
  root: { deepLinkURL: string; hydrationComplete: boolean; purge: boolean };
  search: string;
  selectServer: { serverUrl: string };
  team: {
    lastTeamId: string;
    /** Channel ids, most recent first, by team id. */
    lastChannelForTeam: Record<string, string[]>;
  };
  thread: ThreadViewState;
  user: { profileImageUri: string };
  emoji: { emojiPickerCustomPage: number };
  post: {
    selectedMenuAction: SelectedMenuAction;
    /** By post id, then by action id. */
    submittedMenuActions: Record<string, Record<string, ChoiceOption>>;
  };
}
