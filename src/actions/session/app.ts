import { toOperation } from "@/actions/conventions";
import type { LoadTimeCounter } from "@/client/analytics";
import { recordTime } from "@/client/analytics";
import { General } from "@/model/constants/general";
import { keepLaunchUrl } from "@/platform/device/urls";
import { getCurrentUserId } from "@/selectors/common";
import { GeneralTypes } from "@/state/action_types/general";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, Operation } from "@/state/types/actions";

export const setAppState = (isActive: boolean) =>
  toOperation({ type: GeneralTypes.RECEIVED_APP_STATE, data: isActive });

export const setDeviceToken = (token: string) =>
  toOperation({ type: GeneralTypes.RECEIVED_APP_DEVICE_TOKEN, data: token });

export function startDataCleanup(): Operation {
  return (dispatch, getState) => {
    dispatch({ type: ViewActionTypes.DATA_CLEANUP, payload: getState() });
  };
}

/** Makes the app start afresh; the user stays signed in. */
export const purgeOfflineStore = () => ({ type: General.OFFLINE_STORE_PURGE });

/** Reports how long the user has waited for a screen, where such times are reported. */
export function recordLoadTime(screenName: string, counter: LoadTimeCounter): Operation {
  return (_dispatch, getState) => recordTime(screenName, counter, getCurrentUserId(getState()));
}

/** A link for the channel screen to follow; the empty text when there is none. */
export function setDeepLinkURL(url: string): Operation {
  return (dispatch) => {
    keepLaunchUrl(url);
    dispatch({ type: ViewActionTypes.SET_DEEP_LINK_URL, url });
  };
}

/** Remembers when the app has last looked for a newer version of itself. */
export const setLastUpgradeCheck = () => ({ type: ViewActionTypes.SET_LAST_UPGRADE_CHECK });

/** Takes the text of an announcement that the user doesn't want to see again. */
export const dismissBanner = (text: string): ActionRecord => ({
  type: ViewActionTypes.ANNOUNCEMENT_BANNER,
  data: text,
});
