/*
 * Maps the names under which screens are opened to functions that return their components. The
 * launcher has this map loaded after the first screen is up, together with the emoji search and
 * the media types, so none of it delays the start. SelectServer and Channel, with which the
 * launcher opens the app, are therefore not in it. A new screen needs both its import and an entry
 * here, since the import alone gives it no name to be opened by.
 */
import type { Screens } from "@/components/navigator/screen_props";
import { About } from "@/screens/about/about";
import { AddReaction } from "@/screens/add_reaction/add_reaction";
import { AdvancedSettings } from "@/screens/advanced_settings/advanced_settings";
import { ChannelAddMembers } from "@/screens/channel_add_members/channel_add_members";
import { ChannelInfo } from "@/screens/channel_info/channel_info";
import { ChannelMembers } from "@/screens/channel_members/channel_members";
import { ChannelPeek } from "@/screens/channel_peek/channel_peek";
import { ClientUpgrade } from "@/screens/client_upgrade/client_upgrade";
import { ClockDisplay } from "@/screens/clock_display/clock_display";
import { Code } from "@/screens/code/code";
import { CreateChannel } from "@/screens/create_channel/create_channel";
import { DisplaySettings } from "@/screens/display_settings/display_settings";
import { DocumentPreview } from "@/screens/document_preview/document_preview";
import { EditChannel } from "@/screens/edit_channel/edit_channel";
import { EditPost } from "@/screens/edit_post/edit_post";
import { EditProfile } from "@/screens/edit_profile/edit_profile";
import { ErrorTeamsList } from "@/screens/error_teams_list/error_teams_list";
import { ExpandedAnnouncementBanner } from "@/screens/expanded_announcement_banner/expanded_announcement_banner";
import { FlaggedPosts } from "@/screens/flagged_posts/flagged_posts";
import { ForgotPassword } from "@/screens/forgot_password/forgot_password";
import { ImagePreview } from "@/screens/image_preview/image_preview";
import { InteractiveDialog } from "@/screens/interactive_dialog/interactive_dialog";
import { LongPost } from "@/screens/long_post/long_post";
import { Mfa } from "@/screens/mfa/mfa";
import { MoreChannels } from "@/screens/more_channels/more_channels";
import { MoreDirectMessages } from "@/screens/more_direct_messages/more_direct_messages";
import { MoreOutsideMessages } from "@/screens/more_outside_messages/more_outside_messages";
import { Notification } from "@/screens/notification/notification";
import { NotificationSettings } from "@/screens/notification_settings/notification_settings";
import { NotificationSettingsAutoResponder } from "@/screens/notification_settings_auto_responder/notification_settings_auto_responder";
import { NotificationSettingsEmail } from "@/screens/notification_settings_email/notification_settings_email";
import { NotificationSettingsMentions } from "@/screens/notification_settings_mentions/notification_settings_mentions";
import { NotificationSettingsMentionsKeywords } from "@/screens/notification_settings_mentions_keywords/notification_settings_mentions_keywords";
import { NotificationSettingsMobile } from "@/screens/notification_settings_mobile/notification_settings_mobile";
import { OptionsModal } from "@/screens/options_modal/options_modal";
import { Permalink } from "@/screens/permalink/permalink";
import { PinnedPosts } from "@/screens/pinned_posts/pinned_posts";
import { PostOptions } from "@/screens/post_options/post_options";
import { ReactionList } from "@/screens/reaction_list/reaction_list";
import { RecentMentions } from "@/screens/recent_mentions/recent_mentions";
import { Search } from "@/screens/search/search";
import { SelectTeam } from "@/screens/select_team/select_team";
import { SelectTimezone } from "@/screens/select_timezone/select_timezone";
import { SelectorScreen } from "@/screens/selector_screen/selector_screen";
import { Settings } from "@/screens/settings/settings";
import { ShareChannels } from "@/screens/share_channels/share_channels";
import { SharePost } from "@/screens/share_post/share_post";
import { ShareTeams } from "@/screens/share_teams/share_teams";
import { Sso } from "@/screens/sso/sso";
import { Table } from "@/screens/table/table";
import { TableImage } from "@/screens/table_image/table_image";
import { TermsOfService } from "@/screens/terms_of_service/terms_of_service";
import { TextPreview } from "@/screens/text_preview/text_preview";
import { ThemeSettings } from "@/screens/theme_settings/theme_settings";
import { Thread } from "@/screens/thread/thread";
import { TimezoneSettings } from "@/screens/timezone_settings/timezone_settings";
import { UserProfile } from "@/screens/user_profile/user_profile";

/**
 * The screens that the app never starts with. In the browser they are a script of their own, which is fetched once the
 * first screen is there. A screen's module runs when it is first opened: the bundler reads an import where it is used.
 */
export const laterScreens = {
  // The value is a function so that the import is read only when the screen is asked for. Written
  // as a plain About: About, the entry would read it while the map is being built, and with all
  // entries like that every screen's module would run at once. The function returns the component
  // itself, not an element or a wrapper made on the spot, so React gets the same type each time
  // and keeps the screen's state between renders.
  About: () => About,
  AddReaction: () => AddReaction,
  AdvancedSettings: () => AdvancedSettings,
  ChannelAddMembers: () => ChannelAddMembers,
  ChannelInfo: () => ChannelInfo,
  ChannelMembers: () => ChannelMembers,
  ChannelPeek: () => ChannelPeek,
  ClientUpgrade: () => ClientUpgrade,
  ClockDisplay: () => ClockDisplay,
  Code: () => Code,
  CreateChannel: () => CreateChannel,
  DisplaySettings: () => DisplaySettings,
  DocumentPreview: () => DocumentPreview,
  EditChannel: () => EditChannel,
  EditPost: () => EditPost,
  EditProfile: () => EditProfile,
  ErrorTeamsList: () => ErrorTeamsList,
  ExpandedAnnouncementBanner: () => ExpandedAnnouncementBanner,
  FlaggedPosts: () => FlaggedPosts,
  ForgotPassword: () => ForgotPassword,
  ImagePreview: () => ImagePreview,
  InteractiveDialog: () => InteractiveDialog,
  LongPost: () => LongPost,
  // The key is the screen's name and differs here from the component's, Mfa. Whoever opens the
  // screen has to use the key's spelling, capitals included.
  MFA: () => Mfa,
  MoreChannels: () => MoreChannels,
  MoreDirectMessages: () => MoreDirectMessages,
  MoreOutsideMessages: () => MoreOutsideMessages,
  Notification: () => Notification,
  NotificationSettings: () => NotificationSettings,
  NotificationSettingsAutoResponder: () => NotificationSettingsAutoResponder,
  NotificationSettingsEmail: () => NotificationSettingsEmail,
  NotificationSettingsMentions: () => NotificationSettingsMentions,
  NotificationSettingsMentionsKeywords: () => NotificationSettingsMentionsKeywords,
  NotificationSettingsMobile: () => NotificationSettingsMobile,
  OptionsModal: () => OptionsModal,
  Permalink: () => Permalink,
  PinnedPosts: () => PinnedPosts,
  PostOptions: () => PostOptions,
  ReactionList: () => ReactionList,
  RecentMentions: () => RecentMentions,
  // Another key that isn't spelled like its component. It stands before Search because the keys
  // are sorted by character code, where capitals come before small letters: the second S sorts
  // before the e.
  SSO: () => Sso,
  Search: () => Search,
  SelectTeam: () => SelectTeam,
  SelectTimezone: () => SelectTimezone,
  SelectorScreen: () => SelectorScreen,
  Settings: () => Settings,
  ShareChannels: () => ShareChannels,
  // The launcher opens this screen by its name as a string: as the root when another app's share
  // started this one, and as a modal when something is shared while the app runs. It also looks
  // for that name among the open screens, so as not to lay a second one over the first. A new key
  // would have to be changed in all these places. Both ways pass onClose and onCrash as props.
  SharePost: () => SharePost,
  ShareTeams: () => ShareTeams,
  Table: () => Table,
  TableImage: () => TableImage,
  TermsOfService: () => TermsOfService,
  TextPreview: () => TextPreview,
  ThemeSettings: () => ThemeSettings,
  Thread: () => Thread,
  TimezoneSettings: () => TimezoneSettings,
  // The check by satisfies holds each entry to Screens but leaves the map its own type, so that
  // the exact names stay known to the compiler. An annotation with Screens would replace that
  // type.
  UserProfile: () => UserProfile,
} satisfies Screens;
