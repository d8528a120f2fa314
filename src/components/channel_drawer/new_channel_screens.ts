/*
 * Decides what opens when the user presses the button beside a section's title, and what that
 * button is called. A target is either a key of the table of screens, which opens that screen as a
 * modal, or "options", which opens a menu of several of them. The table also supplies the titles
 * for the button and the menu, so the wording stays in one place.
 */
import type { ScreenOptions } from "@/components/navigator/navigator";
import { Navigator } from "@/components/navigator/navigator";
import { showOptionsModal } from "@/components/options_modal/show_options_modal";
import type { Icon } from "@/components/vector_icon/glyphs";
import type { MessageDescriptor } from "@/i18n/message";
import { General } from "@/model/constants/general";

const closeButton: Icon = { type: "material", name: "close" };

interface NewChannelScreen extends Pick<ScreenOptions, "screen" | "passProps" | "navigatorButtons"> {
  title: MessageDescriptor;
}

/**
 * Checked with satisfies, which keeps the exact keys, so a new entry is at once a valid AddTarget.
 * The public and the private entry share one screen and differ in the channelType they pass.
 */
const SCREENS = {
  moreChannels: {
    screen: "MoreChannels",
    title: { id: "more_channels.title", defaultMessage: "More Channels" },
    passProps: { closeButton },
  },
  publicChannel: {
    screen: "CreateChannel",
    title: { id: "mobile.create_channel.public", defaultMessage: "New Public Channel" },
    passProps: { channelType: General.OPEN_CHANNEL, closeButton },
  },
  privateChannel: {
    screen: "CreateChannel",
    title: { id: "mobile.create_channel.private", defaultMessage: "New Private Channel" },
    passProps: { channelType: General.PRIVATE_CHANNEL, closeButton },
  },
  directConversation: {
    screen: "MoreDirectMessages",
    title: { id: "mobile.more_dms.title", defaultMessage: "New Conversation" },
    navigatorButtons: { left: { id: "close-dms", icon: closeButton } },
  },
  outsideConversation: {
    screen: "MoreOutsideMessages",
    title: { id: "mobile.more_oms.title", defaultMessage: "New Conversation" },
    navigatorButtons: { left: { id: "close-oms", icon: closeButton } },
  },
} satisfies Record<string, NewChannelScreen>;

/** What the button beside a section's title leads to. */
export type AddTarget = keyof typeof SCREENS | "options";

const openScreen = (target: keyof typeof SCREENS) => Navigator.showModal(SCREENS[target]);

/**
 * "options" has no entry in the table, so its title is given here.
 */
export const getAddTitle = (target: AddTarget): MessageDescriptor =>
  target === "options" ? { id: "mobile.create_channel", defaultMessage: "Create" } : SCREENS[target].title;

/**
 * The permission shapes only the menu. A direct "privateChannel" target is opened as it is,
 * because getSidebarRows already leaves out that button when the permission is missing.
 */
export function openAddTarget(target: AddTarget, canCreatePrivateChannels: boolean): void {
  if (target !== "options") {
    openScreen(target);
    return;
  }
  // Four choices with the permission and three without. Outside conversations are not among them.
  const choices = [
    "moreChannels",
    "publicChannel",
    ...(canCreatePrivateChannels ? (["privateChannel"] as const) : []),
    "directConversation",
  ] as const;
  showOptionsModal({
    items: choices.map((choice) => ({
      text: SCREENS[choice].title,
      action: () => openScreen(choice),
    })),
  });
}
