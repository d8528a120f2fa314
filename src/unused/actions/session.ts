// Operations that no screen offers yet.

import { bindClientFunc, callServer, toOperation } from "@/actions/conventions";
import { signIn } from "@/actions/session/session";
import { Vadivi4 } from "@/client/vadivi4";
import type { RoleRecord } from "@/model/types/roles";
import { DeviceActionTypes } from "@/state/action_types/device";
import { ErrorTypes } from "@/state/action_types/errors";
import { RoleTypes } from "@/state/action_types/roles";
import type { ActionRecord } from "@/state/types/actions";

const USUAL_STATUS_BAR_HEIGHT = 20;

/**
 * The default stands in only for undefined, so a height of 0 is kept as 0.
 */
export function setStatusBarHeight(height = USUAL_STATUS_BAR_HEIGHT): ActionRecord {
  return { type: DeviceActionTypes.STATUSBAR_HEIGHT_CHANGED, data: height };
}

export const getRoleByName = bindClientFunc(Vadivi4.getRoleByName, {
  family: "ROLE_BY_NAME",
  received: RoleTypes.RECEIVED_ROLE,
});

export const getRole = bindClientFunc(Vadivi4.getRole, {
  family: "ROLE_BY_ID",
  received: RoleTypes.RECEIVED_ROLE,
});

/**
 * The id is the one field a caller must give; it picks the role and also goes along in the patch,
 * as the whole object is passed on.
 */
export const editRole = bindClientFunc(
  (role: Partial<RoleRecord> & Pick<RoleRecord, "id">) => Vadivi4.patchRole(role.id, role),
  { family: "EDIT_ROLE", received: RoleTypes.RECEIVED_ROLE },
);

export const logClientError = bindClientFunc(Vadivi4.logClientError, { family: "LOG_CLIENT_ERROR" });

/**
 * Not an operation: it changes the client at once, dispatches nothing, and returns true whenever
 * the client does not throw.
 */
export function setUrl(url: string): true {
  Vadivi4.setUrl(url);
  return true;
}

/**
 * signIn supplies the device token, so the request is handed to it as a function and not made
 * here.
 */
export const loginById = (userId: string, password: string, mfaToken = "") =>
  signIn((deviceToken) => Vadivi4.loginById(userId, password, mfaToken, deviceToken));

/** Whether the login will ask for a second factor. */
export const checkMfa = (loginId: string) =>
  callServer({
    // Reduces the reply to its mfa_required value, so that the caller need not unpack an object.
    call: async () => (await Vadivi4.checkUserMfa(loginId)).mfa_required,
    family: "CHECK_MFA",
    keepsSession: true,
  });

export const dismissError = (index: number) => toOperation({ type: ErrorTypes.DISMISS_ERROR, index });
