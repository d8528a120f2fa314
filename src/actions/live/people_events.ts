/*
 * Turns what the server tells about people and preferences into steps for the store. Each function
 * looks at the state as it was before the event and returns a list of plain actions and
 * operations, which is empty where there is nothing to do. They dispatch nothing while building
 * the list; only the typing notice sets a timer, once its step is run.
 */
import { type EventHandler, read, type Step } from "@/actions/live/event_handler";
import { withRetries } from "@/actions/live/with_retries";
import { meetPeople } from "@/actions/people/missing_people";
import { receivedStatus } from "@/actions/people/presence";
import { getMe } from "@/actions/people/users";
import { getPost } from "@/actions/posts/received_posts";
import { Preferences } from "@/model/constants/preferences";
import { WebsocketEvents } from "@/model/constants/websocket";
import type { PreferenceRecord } from "@/model/types/preferences";
import { getCurrentUser, getCurrentUserId } from "@/selectors/common";
import { getChatAccessRule } from "@/selectors/contacts";
import { getConfig } from "@/selectors/general";
import { getAllPosts } from "@/selectors/posts";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { PreferenceTypes } from "@/state/action_types/preferences";
import { UserTypes } from "@/state/action_types/users";
import type { StoreState } from "@/state/types/store";

/**
 * Other users are stored straight from the event. For the user themself it only prompts a fresh
 * load, and only if it is newer than what is held: with 100 held, an event of 100 does nothing and
 * one of 101 loads.
 */
export const receiveUser: EventHandler = (event, state) => {
  const user = read(event, "user");
  if (user.id !== getCurrentUserId(state)) {
    return [{ type: UserTypes.RECEIVED_PROFILES, data: { [user.id]: user } }];
  }
  // The event holds what anybody may see of the user.
  return user.update_at > (getCurrentUser(state)?.update_at ?? 0) ? [withRetries(getMe())] : [];
};

/** Whoever goes on typing says so again and again; without that, it ends by itself. */
export const receiveTyping: EventHandler = ({ data, broadcast }, state) => {
  const { user_id: userId = "", parent_id = "" } = data;
  const { channel_id = "" } = broadcast;
  // In a channel itself `parent_id` is empty, so the id is the channel's alone; in a thread the
  // root's id follows it. A post that arrives builds the same id to end the notice early.
  const notice = { id: channel_id + parent_id, userId, now: Date.now() };
  // The setting is a string of milliseconds: "5000" ends the notice five seconds after it began.
  const time = Number.parseInt(getConfig(state).TimeBetweenUserTypingUpdatesMilliseconds ?? "", 10);
  return [
    { type: WebsocketEvents.TYPING, data: notice },
    (dispatch) => {
      setTimeout(() => dispatch({ type: WebsocketEvents.STOP_TYPING, data: notice }), time);
    },
    meetPeople([userId]),
  ];
};

/**
 * Here `name` holds a post's id for a flagged post and a user's id for a direct conversation.
 * Flagged posts that are already held aren't fetched again.
 */
export const receivePreferences = (state: StoreState, preferences: PreferenceRecord[]): Step[] => {
  const posts = getAllPosts(state);
  const flagged = preferences.filter(({ category }) => category === Preferences.CATEGORY_FLAGGED_POST);
  // A conversation being closed comes with another value than "true" and needs nobody loaded.
  const shown = preferences.filter(
    ({ category, value }) => category === Preferences.CATEGORY_DIRECT_CHANNEL_SHOW && value === "true",
  );
  return [
    ...flagged.filter(({ name }) => !posts[name]).map(({ name }) => getPost(name)),
    // Conversations that another device has opened need their people.
    meetPeople(shown.map(({ name }) => name)),
    { type: PreferenceTypes.RECEIVED_PREFERENCES, data: preferences },
  ];
};

export const receiveStatus: EventHandler = ({ data: { user_id, status } }) =>
  user_id && status ? [receivedStatus(user_id, status)] : [];

export const receiveOutsideMode: EventHandler = ({ data: { otherUser = "", mode } }, state) => {
  // The event brings only the mode, so the temporary values already held are sent along with it;
  // without a rule for that user they are 0.
  const { temp_start = 0, temp_type = 0, temp_quantity = 0 } = getChatAccessRule(state, otherUser) ?? {};
  const before = { tempstart: temp_start, temptype: temp_type, tempquantity: temp_quantity };
  return [{ type: ChatAccessRuleTypes.OUTSIDE_MODE_CHANGE, data: { otherUser, mode, ...before } }];
};
