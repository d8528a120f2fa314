import { loadServerConfig, setServerVersion } from "@/actions/session/server";
import { logout } from "@/actions/session/session";
import { configureAnalytics } from "@/client/analytics";
import { getAppCredentials } from "@/client/credentials";
import { Vadivi4 } from "@/client/vadivi4";
import { Alert } from "@/components/alert_host/alert";
import { getLocalizedMessage } from "@/i18n/translations";
import { isServerTooOld } from "@/model/server_version";
import { getCurrentLocale, getCurrentUserId } from "@/selectors/common";
import { clearNotifications } from "@/shell/traces";
import { GeneralTypes } from "@/state/action_types/general";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

function leaveServer(): Operation<Promise<void>> {
  return async (dispatch) => {
    dispatch({ type: GeneralTypes.RECEIVED_SERVER_VERSION, data: "" });
    Vadivi4.serverVersion = "";
    void clearNotifications();
    if (await getAppCredentials()) {
      await dispatch(logout());
    }
  };
}

function showUpgradeAlert(state: StoreState, onPress: () => void): void {
  const getText = (id: string) =>
    getLocalizedMessage(getCurrentLocale(state), `mobile.server_upgrade.${id}`) ?? "";
  const buttons = [{ text: getText("button"), onPress }];
  Alert.alert(getText("title"), getText("description"), buttons, { cancelable: false });
}

/** A server that is too old for this app ends the session; from any other one the new configuration is loaded. */
export function handleServerVersion(version: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    if (!version) {
      return;
    }
    if (isServerTooOld(version)) {
      showUpgradeAlert(getState(), () => dispatch(leaveServer()));
    } else if (getCurrentUserId(getState())) {
      void dispatch(setServerVersion(version));
      const { config } = await dispatch(loadServerConfig());
      configureAnalytics(config);
    }
  };
}
