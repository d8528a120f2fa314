/*
 * Decides whether a new post deserves a push, and shows the notification from the device itself.
 * The operation of notifyOfPost first rules out an app on screen, then asks wouldBePushed, which
 * weighs the server's config, the author, the channel membership, the user's status and the push
 * level. Only then is the text built, cut to length and handed to pushFromHere.
 */
import type { EventData } from "@/client/websocket_client";
import { isChannelMuted } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { readMessage } from "@/model/markdown/message_tree";
import { getAllWords } from "@/model/markdown/plain_words";
import { getNotificationProps } from "@/model/people/notify_props";
import { displayUsername } from "@/model/people/user_utils";
import { isFromWebhook, isSystemMessage } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { getAppState } from "@/platform/device/app_state";
import { pushFromHere } from "@/platform/notifications/push";
import { getChannel } from "@/selectors/channels";
import { getCurrentUser, getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { getMarkdownDialect } from "@/selectors/markdown";
import { getStatusForUserId, getUser } from "@/selectors/users";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { parseJson } from "@/utils/parse_json";
import { cutOff, toVisibleText } from "@/utils/visible_text";

const MOST_LETTERS = 200;
/**
 * Typed as unknown so that includes takes whatever the event data holds, without a cast.
 */
const FOR_TWO: readonly unknown[] = [General.DM_CHANNEL, General.OUTSIDE_CHANNEL];
const UNDISTURBED: readonly unknown[] = [General.DND, General.OUT_OF_OFFICE];

/**
 * Whether the server would push a message to this user's phone. From which status on it does so is no question here:
 * with the app in the background, a phone's user counts as offline.
 */
export function wouldBePushed(
  state: StoreState,
  post: PostRecord,
  { mentions, channel_type }: EventData,
): boolean {
  const myId = getCurrentUserId(state);
  // A post from a webhook may bear the user's own id and still counts as somebody else's.
  const isMine = post.user_id === myId && !isFromWebhook(post);
  const member = getMyChannelMemberships(state)[post.channel_id];
  const mayPush = getConfig(state).SendPushNotifications === "true";
  if (!mayPush || isMine || isSystemMessage(post) || isChannelMuted(member)) {
    return false;
  }
  if (UNDISTURBED.includes(getStatusForUserId(state, myId))) {
    return false;
  }
  const ofChannel = member?.notify_props?.push ?? "default";
  // The channel's level wins unless it is missing or "default". With "none" for the channel and
  // "all" for the user, the level is "none".
  const level = ofChannel === "default" ? getNotificationProps(getCurrentUser(state)).push : ofChannel;
  const isForMe = FOR_TWO.includes(channel_type) || parseJson(String(mentions))?.includes(myId);
  // Any level besides "all" and "mention" gives false, so "none" silences a conversation of two as
  // well.
  return level === "all" || (level === "mention" && isForMe);
}

function getText(state: StoreState, { message, metadata }: PostRecord): string {
  const words = getAllWords(readMessage(message, getMarkdownDialect(state)));
  // A message without words is told by its file names: files a.png and b.pdf start out as "a.png,
  // b.pdf".
  return words.trim() || toVisibleText((metadata?.files ?? []).map(({ name }) => name).join(", "));
}

/** Where no service pushes messages, tells somebody who isn't looking of a message that has come in. */
export function notifyOfPost(post: PostRecord, data: EventData): Operation {
  return (_dispatch, getState) => {
    const state = getState();
    if (getAppState() === "active" || !wouldBePushed(state, post, data)) {
      return;
    }
    // The limit holds for the text alone; the sender's name is put in front afterwards and comes
    // on top of it.
    const text = cutOff(getText(state, post), MOST_LETTERS);
    const isForTwo = FOR_TWO.includes(data.channel_type);
    pushFromHere({
      version: "v2",
      channel_id: post.channel_id,
      team_id: String(data.team_id ?? ""),
      post_id: post.id,
      root_id: post.root_id,
      sender_id: post.user_id,
      channel_name: getChannel(state, post.channel_id)?.display_name ?? String(data.channel_display_name),
      message: isForTwo ? text : `${displayUsername(getUser(state, post.user_id))}: ${text}`,
    });
  };
}
