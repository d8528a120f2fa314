/*
 * Builds the `views` branch of the Redux store from small reducers, one per field, and nests them
 * with combineReducers into groups such as `login` and `team`. Every action passes through all of
 * them, and a field reacts only to the action types in its own handler table. Handlers for single
 * values take over what the action carries, while those for lists and maps work from the held
 * state through moveToFront and the record helpers. The `channel` and `thread` branches are built
 * in modules of their own and only plugged in here.
 */
import { combineReducers } from "redux";
import { General } from "@/model/constants/general";
import { BuildConfig } from "@/platform/build_config";
import { deviceLocale } from "@/platform/device/device_info";
import { TeamTypes } from "@/state/action_types/teams";
import { UserTypes } from "@/state/action_types/users";
import { ViewActionTypes } from "@/state/action_types/views";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { getOwn, updateEntry, withEntry, withFields } from "@/state/reducers/records";
import { channelReducer } from "@/state/reducers/views/channel";
import { threadReducer } from "@/state/reducers/views/thread";
import type { ViewsState } from "@/state/types/views";

const MAX_RECENT_CHANNELS = 5;

/**
 * A locale such as "en-US" is cut to "en". It is read once, when the module loads, so a later
 * change of the device's locale does not alter this starting value.
 */
const deviceLanguage = deviceLocale().split("-")[0] ?? "";

/**
 * Hands back the same array when the item already leads, so nothing counts as changed. Otherwise a
 * new array is built and the item's older place dropped: "c" moved in ["a", "b", "c"] gives ["c",
 * "a", "b"]. The length is not limited here.
 */
function moveToFront(list: string[], item: string): string[] {
  return list[0] === item ? list : [item, ...list.filter((other) => other !== item)];
}

const announcement = createReducer("", {
  [ViewActionTypes.ANNOUNCEMENT_BANNER]: (_state, { data }) => data,
});

const lastUpdateCheck = createLastingReducer(0, {
  [ViewActionTypes.SET_LAST_UPGRADE_CHECK]: () => Date.now(),
});

const selectedTeamId = createLastingReducer("", {
  [ViewActionTypes.EXTENSION_SELECTED_TEAM_ID]: (_state, { data }) => data,
});

const locale = createReducer(deviceLanguage, {
  [UserTypes.RECEIVED_ME]: (_state, { data }) => data.locale ?? "",
});

const loginId = createReducer("", {
  // Spaces around the typed id are dropped before it is stored; the password below is kept exactly
  // as typed, since a space can be part of it.
  [ViewActionTypes.LOGIN_ID_CHANGED]: (_state, action) => action.loginId.trim(),
});

const password = createReducer("", {
  [ViewActionTypes.PASSWORD_CHANGED]: (_state, action) => action.password,
});

const recentEmojis = createLastingReducer<string[]>([], {
  [ViewActionTypes.ADD_RECENT_EMOJI]: (state, { emoji }) => moveToFront(state, emoji),
});

const deepLinkURL = createLastingReducer("", {
  [ViewActionTypes.SET_DEEP_LINK_URL]: (_state, { url }) => url,
});

const hydrationComplete = createLastingReducer(false, {
  [General.STORE_REHYDRATION_COMPLETE]: () => true,
});

const purge = createLastingReducer(false, {
  [General.OFFLINE_STORE_PURGE]: () => true,
});

const search = createReducer("", {
  [ViewActionTypes.SEARCH_DRAFT_CHANGED]: (_state, { text }) => text,
});

const serverUrl = createLastingReducer(BuildConfig.DefaultServerUrl, {
  [ViewActionTypes.SERVER_URL_CHANGED]: (_state, action) => action.serverUrl,
});

const lastTeamId = createLastingReducer("", {
  [TeamTypes.SELECT_TEAM]: (_state, { data }) => data,
});

const lastChannelForTeam = createLastingReducer<ViewsState["team"]["lastChannelForTeam"]>(NOTHING, {
  [ViewActionTypes.SET_LAST_CHANNEL_FOR_TEAM]: (state, { teamId, channelId }) => {
    // Without a channel id there is nothing to remember, and the untouched state causes no update.
    if (!channelId) {
      return state;
    }
    const held = getOwn(state, teamId) ?? [];
    // With [a, b, c, d, e] held, a new f gives six ids, which the cut below shortens to [f, a, b,
    // c, d]. Going back to c only reorders them to [c, a, b, d, e].
    const recent = moveToFront(held, channelId);
    // Only a new channel pushes old ones out.
    return withEntry(state, teamId, held.includes(channelId) ? recent : recent.slice(0, MAX_RECENT_CHANNELS));
  },
  [ViewActionTypes.REMOVE_LAST_CHANNEL_FOR_TEAM]: (state, { data: { teamId, channelId } }) =>
    updateEntry(state, teamId, (held) => held.filter((id) => id !== channelId)),
});

const profileImageUri = createLastingReducer("", {
  [ViewActionTypes.SET_PROFILE_IMAGE_URI]: (_state, { imageUri }) => imageUri,
});

const emojiPickerCustomPage = createReducer(0, {
  [ViewActionTypes.INCREMENT_EMOJI_PICKER_PAGE]: (state) => state + 1,
});

const selectedMenuAction = createLastingReducer<ViewsState["post"]["selectedMenuAction"]>(NOTHING, {
  [ViewActionTypes.SELECTED_ACTION_MENU]: (_state, { data }) => data,
});

const submittedMenuActions = createReducer<ViewsState["post"]["submittedMenuActions"]>(NOTHING, {
  // Choices add up per post: fields in `data` replace those of the same name, and the choices made
  // earlier in the post's other menus stay.
  [ViewActionTypes.SUBMIT_ATTACHMENT_MENU_ACTION]: (state, { postId, data }) =>
    withEntry(state, postId, withFields(getOwn(state, postId) ?? {}, data)),
});

/**
 * The property names here are the paths under which the rest of the app finds the values, for
 * example `team.lastTeamId`, so renaming a reducer constant that is used in shorthand also moves
 * its state.
 */
export const viewsReducer = combineReducers({
  announcement,
  channel: channelReducer,
  clientUpgrade: combineReducers({ lastUpdateCheck }),
  extension: combineReducers({ selectedTeamId }),
  i18n: combineReducers({ locale }),
  login: combineReducers({ loginId, password }),
  recentEmojis,
  root: combineReducers({ deepLinkURL, hydrationComplete, purge }),
  search,
  selectServer: combineReducers({ serverUrl }),
  team: combineReducers({ lastTeamId, lastChannelForTeam }),
  thread: threadReducer,
  user: combineReducers({ profileImageUri }),
  emoji: combineReducers({ emojiPickerCustomPage }),
  post: combineReducers({ selectedMenuAction, submittedMenuActions }),
});
