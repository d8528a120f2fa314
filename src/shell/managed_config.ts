import { handleLoginIdChanged, handleServerUrlChanged } from "@/actions/session/session";
import { BuildConfig } from "@/platform/build_config";
import { blurAppScreen } from "@/platform/device/device_security";
import { getConfig } from "@/platform/device/managed_configuration";
import { ViewActionTypes } from "@/state/action_types/views";
import type { Operation } from "@/state/types/actions";

/** What the owner of the device has decided for the app. */
export const ManagedConfig = {
  /** Somebody manages this device. */
  enabled: false,
  /** The user is being asked to prove to own the device. */
  performingAuthentication: false,
  inAppPinCode: false,
  jailbreakProtection: false,
  /** Shown to the user as the one who has set all this. */
  vendor: "",
  allowOtherServers: true,
  emmServerUrl: "",
  emmUsername: "",
};

function preselectServer(serverUrl: string, isSignedIn: boolean): Operation {
  return (dispatch, getState) => {
    if (getState().views.selectServer.serverUrl === serverUrl) {
      return;
    }
    // The server's configuration is loaded with the session, so a user who is signed in must keep it.
    if (isSignedIn) {
      dispatch({ type: ViewActionTypes.SERVER_URL_CHANGED, serverUrl });
    } else {
      dispatch(handleServerUrlChanged(serverUrl));
    }
  };
}

/** Applies what the build and the device's owner have decided. Server and name are for the next sign-in. */
export function handleManagedConfig(isSignedIn: boolean): Operation<Promise<void>> {
  return async (dispatch) => {
    if (ManagedConfig.performingAuthentication) {
      return;
    }
    const values = await getConfig();
    ManagedConfig.enabled = Object.keys(values).length > 0;
    ManagedConfig.inAppPinCode = values.inAppPinCode === "true";
    ManagedConfig.jailbreakProtection = values.jailbreakProtection === "true";
    ManagedConfig.vendor = values.vendor || "Corvane";
    blurAppScreen(values.blurApplicationScreen === "true");
    if (ManagedConfig.enabled && !isSignedIn) {
      ManagedConfig.emmServerUrl = values.serverUrl ?? "";
      ManagedConfig.emmUsername = values.username ?? "";
      if (values.allowOtherServers === "false") {
        ManagedConfig.allowOtherServers = false;
      }
    }

    const { AutoSelectServerUrl, DefaultServerUrl } = BuildConfig;
    if (AutoSelectServerUrl) {
      ManagedConfig.allowOtherServers = false;
    }
    const serverUrl = ManagedConfig.emmServerUrl || (AutoSelectServerUrl && DefaultServerUrl);
    if (serverUrl) {
      dispatch(preselectServer(serverUrl, isSignedIn));
    }
    if (ManagedConfig.emmUsername) {
      dispatch(handleLoginIdChanged(ManagedConfig.emmUsername));
    }
  };
}
