import { logError } from "@/actions/conventions";
import { close, init } from "@/actions/live/websocket";
import { purgeOfflineStore } from "@/actions/session/app";
import { Vadivi4 } from "@/client/vadivi4";
import { Alert } from "@/components/alert_host/alert";
import { DEFAULT_LOCALE, getLocalizedMessage } from "@/i18n/translations";
import { getCurrentUserId } from "@/selectors/common";
import { captureJSException } from "@/shell/crash_reports";
import type { Operation } from "@/state/types/actions";
import { toError } from "@/utils/to_error";

/** In plain English, since the language of the state may be what broke. */
const getText = (id: string) => getLocalizedMessage(DEFAULT_LOCALE, `mobile.error_handler.${id}`) ?? "";

function offerRelaunch(): Operation {
  return (dispatch) => {
    const relaunch = () => dispatch(purgeOfflineStore());
    const buttons = [{ text: getText("button"), onPress: relaunch }];
    Alert.alert(getText("title"), getText("description"), buttons, { cancelable: false });
  };
}

/** The connection may have lost its thread with the error: a new one makes up for what it missed. */
function reconnect(isSignedIn: boolean): Operation {
  return (dispatch) => {
    void dispatch(close(true));
    if (isSignedIn) {
      // It fails as long as the server's address is unknown.
      dispatch(init()).catch(() => undefined);
    }
  };
}

let isBusy = false;

/** Takes what nobody has caught. After a fatal error no screen is left, and only a fresh start helps. */
export function handleError(thrown: unknown, isFatal: boolean): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    captureJSException(thrown, isFatal, { getState });
    if (isFatal) {
      dispatch(offerRelaunch());
    }
    // What fails while an error is dealt with must not start it all over again.
    if (isBusy) {
      return;
    }
    isBusy = true;
    try {
      dispatch(reconnect(!isFatal && getCurrentUserId(getState()) !== ""));
      if (Vadivi4.getUrl()) {
        await dispatch(logError(toError(thrown)));
      }
    } finally {
      isBusy = false;
    }
  };
}
