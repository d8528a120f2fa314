/*
 * Receives what the device tells about notifications and turns it into actions of the store. The
 * listener is registered at once, but its handlers wait for the session to be known before they
 * touch the state or the server. A received or opened message loads the posts of its channel and
 * may then be opened or shown inside the app, and a typed answer is sent as a post. The
 * notification that launched the app takes the same paths as later ones.
 */
import { readCurrentChannel } from "@/actions/channels/channel_view";
import { markChannelViewedAndRead } from "@/actions/channels/read_marks";
import { addObstacle } from "@/actions/channels/sight";
import { createPostForNotificationReply, loadFromPushNotification } from "@/actions/live/push_notifications";
import { retryGetPostsAction } from "@/actions/posts/channel_posts";
import { getPosts } from "@/actions/posts/received_posts";
import { setDeviceToken } from "@/actions/session/app";
import { getAppCredentials } from "@/client/credentials";
import { ProcessFlags } from "@/client/process_flags";
import { Vadivi4 } from "@/client/vadivi4";
import { getLocalizedMessage, loadTranslations } from "@/i18n/translations";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import type { OpenedNotification } from "@/model/types/notifications";
import { getAppState } from "@/platform/device/app_state";
import { clearChannelNotifications } from "@/platform/notifications/channel_notifications";
import { setBadge, showNotification } from "@/platform/notifications/local_notifications";
import { addPushListener, getLaunchNotification, labelNotifications } from "@/platform/notifications/push";
import type { PushMessage } from "@/platform/notifications/types/notifications";
import { getCurrentLocale, getCurrentUserId } from "@/selectors/common";
import type { AppStore } from "@/shell/create_store";
import type { Dispatch } from "@/state/types/actions";

/**
 * Only a literal true counts as local; a message without userInfo comes from outside.
 */
const toOpened = ({ data, message, userInfo }: PushMessage): OpenedNotification => ({
  data,
  message,
  localNotification: userInfo?.localNotification === true,
});

/** Resolves once it is known who is signed in, if anybody is. */
type SessionReady = Promise<unknown>;

type PushStore = Pick<AppStore, "dispatch" | "getState">;

/**
 * A missing or empty channel id loads nothing. The loading isn't waited for, so opening a
 * notification is not held up by it.
 */
function loadNews(dispatch: Dispatch, channelId: string | undefined): void {
  if (channelId) {
    void dispatch(retryGetPostsAction(channelId, getPosts(channelId)));
  }
}

/**
 * The translations have to be there before the three texts are looked up; a text that is still
 * missing becomes an empty one.
 */
async function labelNotificationsIn(locale: string): Promise<void> {
  await loadTranslations(locale);
  const name = getLocalizedMessage(locale, "user.settings.modal.notifications") ?? "";
  const reply = getLocalizedMessage(locale, "mobile.post_info.reply") ?? "";
  const placeholder = getLocalizedMessage(locale, "create_comment.addComment") ?? "";
  await labelNotifications({ name, reply, placeholder });
}

/** Sends what was typed into a notification, and says so there when it could not be sent. */
async function reply(
  { dispatch, getState }: PushStore,
  data: PushMessage["data"],
  message: string,
): Promise<void> {
  const { channel_id = "", root_id, post_id, badge = "" } = data;
  const credentials = await getAppCredentials();
  // An empty root_id must fall through to post_id, which ?? would not do. With root_id "" and
  // post_id "p" the answer goes to the thread of "p"; with root_id "r" it goes to "r".
  const threadId = root_id || post_id;
  const post = { user_id: Vadivi4.userId, channel_id, root_id: threadId, parent_id: threadId, message };
  // Without credentials nothing is dispatched and sent has no data, so that case ends in the same
  // message as a failed request.
  const sent = credentials && (await dispatch(createPostForNotificationReply(post)));
  // The system goes on showing it as being answered.
  await clearChannelNotifications(channel_id);
  if (!sent?.data) {
    const text = getLocalizedMessage(getCurrentLocale(getState()), "mobile.reply_post.failed") ?? "";
    // Marked as local, so that handle neither opens it nor shows it inside the app, should it come
    // back through the listener.
    await showNotification({ message: text, userInfo: { localNotification: true, localTest: true } });
    return;
  }
  loadNews(dispatch, channel_id);
  dispatch(markChannelViewedAndRead(channel_id));
  // The badge arrives as text. "3" sets 3 and "0" sets 0, while a missing one is parsed to NaN,
  // which fails the comparison and leaves the badge alone.
  if (Number.parseInt(badge, 10) >= 0) {
    await setBadge(Number.parseInt(badge, 10));
  }
}

/** Connects the device's notifications with the app; they may arrive before it has started. */
export function startPushNotifications({ dispatch, getState }: PushStore, ready: SessionReady): void {
  let deviceToken = "";
  let isRegistered = false;

  async function register(token: string): Promise<void> {
    // Set before the wait, so that calls which are waiting together go on with the token that came
    // last.
    deviceToken = `${General.PUSH_NOTIFY_ANDROID}:${token}`;
    await ready;
    ProcessFlags.deviceToken = deviceToken;
    if (isRegistered) {
      return;
    }
    // Set before the dispatch, so that the next call to wake up finds it and stops.
    isRegistered = true;
    void dispatch(setDeviceToken(deviceToken));
  }

  async function open(notification: OpenedNotification, isLaunch: boolean): Promise<void> {
    // The channel screen then leaves the choice of the first channel to the notification.
    if (isLaunch) {
      ProcessFlags.appStartedFromPushNotification = true;
    }
    // The channel on screen until then is only passed through.
    const arrive = addObstacle();
    // Waited for, because the obstacle has to stay until the notification's channel has taken the
    // place of the earlier one. Reading the current channel comes last for the same reason.
    await dispatch(loadFromPushNotification(notification, true));
    arrive();
    dispatch(readCurrentChannel());
  }

  async function handle(message: PushMessage, isOpened: boolean): Promise<void> {
    // This and the next value describe the moment when the message arrived. Read after the wait,
    // they could tell of an app that has started or come to the front meanwhile.
    const isLaunch = !ProcessFlags.appStarted;
    const isInFront = getAppState() === "active";
    await ready;
    // What was meant for an earlier user is nobody's business any more.
    if (!getCurrentUserId(getState())) {
      return;
    }

    const notification = toOpened(message);
    const { channel_id: channelId, type } = message.data;
    // Such a message tells that the channel was read, so it marks the channel here and neither
    // loads nor shows anything.
    if (type === "clear") {
      if (channelId) {
        dispatch(markChannelViewedAndRead(channelId, null, false));
      }
      return;
    }
    loadNews(dispatch, channelId);
    // An opened message leads to its channel, and one that arrives while the app is in front is
    // announced inside it. One that arrives in the background, or is local, has had its posts
    // requested above and needs no more.
    if (isOpened && !notification.localNotification) {
      await open(notification, isLaunch);
    } else if (!isOpened && isInFront && !notification.localNotification) {
      AppEventEmitter.emit("NOTIFICATION_IN_APP", notification);
    }
  }

  // Both the sender's id and the locale for a failure are read in reply, so the session has to be
  // known first.
  async function answer({ data }: PushMessage, text: string): Promise<void> {
    await ready;
    await reply({ dispatch, getState }, data, text);
  }

  // Registered without waiting for ready, or what arrives during the start would find no listener.
  addPushListener({
    onToken: register,
    onReceived: (message) => void handle(message, false),
    onOpened: (message) => void handle(message, true),
    onReplied: answer,
  });
  // A launch message that carries a reply was answered and not opened. If there is none, or it
  // can't be fetched, nothing happens.
  getLaunchNotification().then(
    (message) => message && (message.reply ? answer(message, message.reply) : handle(message, true)),
    () => {},
  );
  // The locale comes from the state, so the labels wait for the session as well. A failure here
  // doesn't disturb the rest.
  ready.then(() => labelNotificationsIn(getCurrentLocale(getState()))).catch(() => {});
}
