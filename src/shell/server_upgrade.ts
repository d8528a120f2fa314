/*
 * Acts on the version that a server reports. An outdated one raises an alert whose one button
 * signs the user out; any other is stored and the configuration loaded anew, provided somebody is
 * signed in.
 */
import { loadServerConfig, setServerVersion } from "@/actions/session/server";
import { logout } from "@/actions/session/session";
import { configureAnalytics } from "@/client/analytics";
import { getAppCredentials } from "@/client/credentials";
import { Vadivi4 } from "@/client/vadivi4";
import { Alert } from "@/components/alert_host/alert";
import { isServerTooOld } from "@/model/server_version";
import { getCurrentUserId } from "@/selectors/common";
import { clearNotifications } from "@/shell/traces";
import { GeneralTypes } from "@/state/action_types/general";
import type { Operation } from "@/state/types/actions";

function leaveServer(): Operation<Promise<void>> {
  return async (dispatch) => {
    dispatch({ type: GeneralTypes.RECEIVED_SERVER_VERSION, data: "" });
    // The client holds the version apart from the state, so both are emptied.
    Vadivi4.serverVersion = "";
    void clearNotifications();
    if (await getAppCredentials()) {
      await dispatch(logout());
    }
  };
}

function showUpgradeAlert(onPress: () => void): void {
  Alert.alert(
    { id: "mobile.server_upgrade.title" },
    { id: "mobile.server_upgrade.description" },
    [{ text: { id: "mobile.server_upgrade.button" }, onPress }],
    { cancelable: false },
  );
}

/** A server that is too old for this app ends the session; from any other one the new configuration is loaded. */
export function handleServerVersion(version: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    if (!version) {
      return;
    }
    // Checked before the user is, so the alert shows even when nobody is signed in.
    if (isServerTooOld(version)) {
      showUpgradeAlert(() => dispatch(leaveServer()));
    } else if (getCurrentUserId(getState())) {
      // Not awaited, so the configuration needn't wait for it; analytics does wait for the
      // configuration it is set up from.
      void dispatch(setServerVersion(version));
      const { config } = await dispatch(loadServerConfig());
      configureAnalytics(config);
    }
  };
}
