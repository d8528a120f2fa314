import { Alert, closeAlert } from "@/components/alert_host/alert";
import { getLocalizedMessage } from "@/i18n/translations";
import {
  authenticate,
  goToSecuritySettings,
  isDeviceSecure,
  isTrustedDevice,
  quitApp,
} from "@/platform/device/device_security";
import { SharedBucket } from "@/platform/storage/shared_bucket";
import { getCurrentLocale } from "@/selectors/common";
import { ManagedConfig } from "@/shell/managed_config";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { createLiveValue } from "@/utils/live_value";

/** While it is true, nothing of the app can be seen or reached. Only the gate opens it again. */
export const isAppLocked = createLiveValue(false);

/** A refusal counts until the next proof, however soon the user comes back. */
let isProofDue = false;
let running: Promise<boolean> | undefined;
let checkAgain = () => {};

export function getGateText(state: StoreState, id: string): string {
  const text = getLocalizedMessage(getCurrentLocale(state), `mobile.managed.${id}`) ?? "";
  return text.replace("{vendor}", ManagedConfig.vendor);
}

/** Resolves to whether the device is to be looked at again, rather than the app left. */
function showNotSecuredAlert(state: StoreState): Promise<boolean> {
  return new Promise((resolve) => {
    const settings = () => {
      void goToSecuritySettings();
      resolve(true);
    };
    const id = Alert.alert(
      getGateText(state, "blocked_by"),
      getGateText(state, "not_secured.android"),
      [
        { text: getGateText(state, "settings"), onPress: settings },
        { text: getGateText(state, "exit"), style: "cancel", onPress: () => resolve(false) },
      ],
      { cancelable: false, isUrgent: true },
    );
    checkAgain = () => {
      closeAlert(id);
      resolve(true);
    };
  });
}

async function pass(state: StoreState): Promise<void> {
  while (!(await isDeviceSecure())) {
    if (!(await showNotSecuredAlert(state))) {
      throw new Error("The device has no screen lock.");
    }
  }
  await SharedBucket.setPreference("emm", ManagedConfig.vendor);
  if (isProofDue) {
    const reason = getGateText(state, "secured_by");
    await authenticate({ reason, fallbackToPasscode: true, suppressEnterPassword: true });
  }
}

async function runGate(state: StoreState): Promise<boolean> {
  ManagedConfig.performingAuthentication = true;
  try {
    await pass(state);
    isProofDue = false;
    isAppLocked.set(false);
    return true;
  } catch {
    quitApp();
    return false;
  } finally {
    ManagedConfig.performingAuthentication = false;
    running = undefined;
  }
}

/** Lets the owner of a secured device in, and nobody else. Whoever comes while the gate is busy waits with the others. */
export function handleAuthentication(isPrompting = true): Operation<Promise<boolean>> {
  return (_dispatch, getState) => {
    isAppLocked.set(true);
    isProofDue ||= isPrompting;
    checkAgain();
    running ??= runGate(getState());
    return running;
  };
}

/** A device that can't be trusted, or can't tell, is refused. */
export function checkIfDeviceIsTrusted(): Operation<Promise<void>> {
  return async (_dispatch, getState) => {
    if (await isTrustedDevice().catch(() => false)) {
      return;
    }
    const refuse = () => {
      const leave = () => {
        quitApp();
        refuse();
      };
      Alert.alert(
        getGateText(getState(), "blocked_by"),
        getGateText(getState(), "jailbreak"),
        [{ text: getGateText(getState(), "exit"), style: "destructive", onPress: leave }],
        { cancelable: false, isUrgent: true },
      );
    };
    refuse();
  };
}
