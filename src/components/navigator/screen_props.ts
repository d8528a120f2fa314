import type { ComponentType, ReactNode } from "react";
import type { OptionsModalProps } from "@/components/options_modal/show_options_modal";
import type { Icon } from "@/components/vector_icon/glyphs";
import type { UpgradeType } from "@/model/client_upgrade";
import type { SsoType } from "@/model/constants/view";
import type { ChannelType } from "@/model/types/channels";
import type { GalleryFile } from "@/model/types/files";
import type { CommandPlace, InteractiveDialogRecord } from "@/model/types/integrations";
import type { OpenedNotification } from "@/model/types/notifications";
import type { PostRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import type { PostSurroundings } from "@/selectors/post_options";

/** For a screen that needs to be told nothing. */
type NoProps = Record<string, never>;

/**
 * Every screen that can be opened by name, with what it is told. A screen takes its props from here:
 * `function Thread({ rootId }: ScreenProps["Thread"])`.
 */
export interface ScreenProps {
  About: NoProps;
  AddReaction: { closeButton: Icon; onEmojiPress?: (emojiName: string) => void };
  AdvancedSettings: NoProps;
  Channel: {
    /** The app was running already, so there is no start to measure. */
    skipMetrics?: boolean;
  };
  ChannelAddMembers: NoProps;
  ChannelInfo: NoProps;
  ChannelMembers: NoProps;
  ChannelPeek: { channelId: string };
  ClientUpgrade: {
    /** What whoever opened the screen has found. */
    upgradeType?: UpgradeType;
    /** The screen looks for itself. */
    userCheckedForUpgrade?: boolean;
    closeAction?: () => void;
  };
  ClockDisplay: NoProps;
  Code: { content: string };
  CreateChannel: { channelType: ChannelType; closeButton?: Icon };
  DisplaySettings: NoProps;
  DocumentPreview: { uri: string; caption: string };
  EditChannel: NoProps;
  EditPost: { post: PostRecord; closeButton: Icon };
  EditProfile: { currentUser: UserRecord; commandType: "ShowModal" | "Push" };
  ErrorTeamsList: NoProps;
  ExpandedAnnouncementBanner: NoProps;
  FlaggedPosts: NoProps;
  ForgotPassword: NoProps;
  ImagePreview: { files: readonly GalleryFile[]; index: number };
  InteractiveDialog: { record: InteractiveDialogRecord; place: CommandPlace };
  Login: NoProps;
  LoginOptions: NoProps;
  LongPost: {
    postId: string;
    onHashtagPress?: (hashtag: string) => void;
    onPermalinkPress?: (postId: string, teamName: string) => void;
  };
  MFA: NoProps;
  MoreChannels: { closeButton: Icon };
  MoreDirectMessages: NoProps;
  MoreOutsideMessages: NoProps;
  Notification: {
    notification: OpenedNotification;
    /** For one that leads elsewhere than to its channel. */
    onOpen?: () => void;
  };
  NotificationSettings: NoProps;
  NotificationSettingsAutoResponder: NoProps;
  NotificationSettingsEmail: NoProps;
  NotificationSettingsMentions: NoProps;
  NotificationSettingsMentionsKeywords: {
    keywords?: string;
    onBack: (keywords: string | undefined) => void;
  };
  NotificationSettingsMobile: NoProps;
  OptionsModal: OptionsModalProps;
  Permalink: {
    postId: string;
    /** Somebody's link led to the post, and not a search. */
    isPermalink: boolean;
  };
  PinnedPosts: { currentChannelId: string };
  PostOptions: { post: PostRecord; surroundings: PostSurroundings };
  ReactionList: { postId: string };
  RecentMentions: NoProps;
  Root: NoProps;
  SSO: { ssoType: SsoType };
  Search: { initialValue?: string };
  SelectServer: { allowOtherServers?: boolean };
  SelectTeam: {
    /** The server's address without its scheme. */
    currentUrl: string;
    /** For somebody who can do nothing else before joining a team. */
    userWithoutTeams?: boolean;
  };
  SelectTimezone: { selectedTimezone: string; onBack: (zone: string) => void };
  SelectorScreen: NoProps;
  Settings: NoProps;
  ShareChannels: {
    currentChannelId: string | undefined;
    onSelectChannel: (channelId: string) => void;
    onCrash: (error: unknown) => void;
  };
  SharePost: {
    onClose: () => void;
    /** Reports what has made a screen of the share fail. The user is told by the screen itself. */
    onCrash: (error: unknown) => void;
  };
  ShareTeams: {
    currentTeamId: string;
    /** There may be no channel to begin with. */
    onSelectTeam: (teamId: string, channelId: string | undefined) => void;
    onCrash: (error: unknown) => void;
  };
  Table: {
    /** Draws the rows, unless told otherwise with the borders around them. */
    renderRows: (hasOuterBorders?: boolean) => ReactNode;
    tableWidth: number;
  };
  TableImage: { imageSource: string };
  TermsOfService: { closeButton: Icon };
  TextPreview: { content: string };
  ThemeSettings: NoProps;
  Thread: { channelId: string; rootId: string; startsWriting?: boolean };
  TimezoneSettings: NoProps;
  UserProfile: { userId: string; fromSettings?: boolean };
}

export type ScreenName = keyof ScreenProps;

/** Where each screen's component is; asked when the screen is first opened. */
export type Screens = { [Name in ScreenName]?: () => ComponentType<ScreenProps[Name]> };

/** What a screen is opened with: only what it has to be told must be given. */
export type PassProps<Name extends ScreenName> = NoProps extends ScreenProps[Name]
  ? { passProps?: ScreenProps[Name] }
  : { passProps: ScreenProps[Name] };
