/*
 * Builds one set of props for each screen name out of a single post and user that the caller
 * supplies. The ids of channel, post and user come mostly from those two records, so that screens
 * opened from the same result speak of the same things, while the rest is fixed text. Nothing is
 * fetched or checked at run time.
 */
import type { ScreenName, ScreenProps } from "@/components/navigator/screen_props";
import type { PostRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";

/**
 * `as const` keeps the literal types, where a plain object would widen both fields to `string`.
 * Four screens share this one object across all calls, so a change to it at run time would show in
 * each.
 */
const CLOSE = { type: "material", name: "close" } as const;
/**
 * Returns nothing and records nothing, so a screen that calls its `onCrash` leaves no trace here.
 */
const nothing = () => {};

/** Something to tell each screen when it opens. */
export const sampleProps = (
  post: PostRecord,
  user: UserRecord,
): { [Name in ScreenName]: ScreenProps[Name] } => {
  // Taken from the post so that `Thread` gets a matching pair: a post "p1" in channel "c1" gives
  // `channelId` "c1" and `rootId` "p1".
  const channelId = post.channel_id;
  // The mapped return type makes a missing or unknown screen a type error, and `{}` passes only
  // where no prop is required.
  return {
    About: {},
    AddReaction: { closeButton: CLOSE },
    AdvancedSettings: {},
    Channel: {},
    ChannelAddMembers: {},
    ChannelInfo: {},
    ChannelMembers: {},
    ChannelPeek: { channelId },
    ClientUpgrade: { userCheckedForUpgrade: true },
    ClockDisplay: {},
    Code: { content: "tide(6)" },
    CreateChannel: { channelType: "O" },
    DisplaySettings: {},
    DocumentPreview: { uri: "file:///tides.pdf", caption: "tides.pdf" },
    EditChannel: {},
    EditPost: { post, closeButton: CLOSE },
    EditProfile: { currentUser: user, commandType: "Push" },
    ErrorTeamsList: {},
    ExpandedAnnouncementBanner: {},
    FlaggedPosts: {},
    ImagePreview: { files: [{ caption: "heron.png" }], index: 0 },
    InteractiveDialog: {
      place: { channel_id: "", team_id: "" },
      record: {
        url: "",
        trigger_id: "",
        dialog: { title: "Rope", elements: [{ display_name: "Length", name: "length", type: "text" }] },
      },
    },
    LongPost: { postId: post.id },
    MoreChannels: { closeButton: CLOSE },
    MoreDirectMessages: {},
    MoreOutsideMessages: {},
    Notification: { notification: { data: { channel_id: channelId }, message: post.message } },
    NotificationSettings: {},
    NotificationSettingsAutoResponder: {},
    NotificationSettingsEmail: {},
    NotificationSettingsMentions: {},
    NotificationSettingsMentionsKeywords: { keywords: "rope", onBack: nothing },
    NotificationSettingsMobile: {},
    OptionsModal: { items: [{ text: "Coil" }] },
    Permalink: { postId: post.id, isPermalink: true },
    PinnedPosts: { currentChannelId: channelId },
    PostOptions: { post, surroundings: { isInThread: false, isFound: false } },
    ReactionList: { postId: post.id },
    RecentMentions: {},
    Root: {},
    Search: {},
    SelectTeam: { currentUrl: "chat.example.com" },
    SelectTimezone: { selectedTimezone: "Europe/Berlin", onBack: nothing },
    SelectorScreen: {},
    Settings: {},
    ShareChannels: { currentChannelId: channelId, onSelectChannel: nothing, onCrash: nothing },
    SharePost: { onClose: nothing, onCrash: nothing },
    ShareTeams: { currentTeamId: "", onSelectTeam: nothing, onCrash: nothing },
    Table: {
      // Unlike `nothing`, this callback has to give something back to show; it ignores whatever it
      // is passed.
      renderRows: () => "Tides",
      tableWidth: 600,
    },
    TableImage: { imageSource: "https://chat.example.com/heron.png" },
    TermsOfService: { closeButton: CLOSE },
    TextPreview: { content: "High water at six" },
    ThemeSettings: {},
    Thread: { channelId, rootId: post.id },
    TimezoneSettings: {},
    UserProfile: { userId: user.id },
    // These are for somebody who isn't signed in.
    SelectServer: {},
    LoginOptions: {},
    Login: {},
    ForgotPassword: {},
    MFA: {},
    SSO: { ssoType: "GITLAB" },
  };
};
