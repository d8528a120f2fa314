import isEqual from "fast-deep-equal/es6/index.js";
import {
  type AsyncOperation,
  bindClientFunc,
  callServer,
  confirm,
  type RequestFamily,
} from "@/actions/conventions";
import { loadRolesOf } from "@/actions/session/roles";
import { uploadProfilePicture } from "@/client/transfers";
import { Vadivi4 } from "@/client/vadivi4";
import { getNotificationProps } from "@/model/people/notify_props";
import type { ReportedError } from "@/model/types/errors";
import type { UserNotifyProps, UserRecord } from "@/model/types/users";
import { askBeforeLeaving } from "@/platform/device/leave_guard";
import type { PickedFile } from "@/platform/files/types/pickers";
import { getCurrentUser, getCurrentUserId } from "@/selectors/common";
import { getUser, getUserTimezone } from "@/selectors/users";
import { UserTypes } from "@/state/action_types/users";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, Operation } from "@/state/types/actions";

export type UserPatch = Partial<UserRecord>;

let lastChange: Promise<unknown> = Promise.resolve();

/**
 * Every change of the user's own record waits for what the one before has come to: so it sees the record as it is by
 * then, and of two the later one counts.
 */
function inTurn<Data>(change: AsyncOperation<Data>): AsyncOperation<Data> {
  return (dispatch) => {
    const session = Vadivi4.sessionSignal;
    const result = lastChange.then(() =>
      session.aborted ? { error: new Error("The session has ended.") } : dispatch(change),
    );
    lastChange = result.catch(() => undefined);
    return result;
  };
}

const patchMe =
  (patch: UserPatch): AsyncOperation<UserRecord> =>
  async (dispatch) => {
    const result = await dispatch(
      callServer({
        call: () => Vadivi4.patchMe(patch),
        family: "UPDATE_ME",
        records: (data) => [{ type: UserTypes.RECEIVED_ME, data }],
        keepsSession: true,
      }),
    );
    if (result.data) {
      dispatch(loadRolesOf([result.data]));
    }
    return result;
  };

export const updateMe = (patch: UserPatch) => inTurn(patchMe(patch));

/** What goes on behind the screen would be lost without a word if the page were loaded anew meanwhile. */
const finishBeforeLeaving =
  <Data>(change: AsyncOperation<Data>): AsyncOperation<Data> =>
  async (dispatch) => {
    const stopAsking = askBeforeLeaving(() => true);
    try {
      return await dispatch(change);
    } finally {
      stopAsking();
    }
  };

/** Another status ends the replies, and what is held may not know of it. */
const startsReplies = ([name, value]: [string, unknown]): boolean =>
  name === "auto_responder_active" && value === "true";

/**
 * Changes how the user is notified, in these respects alone, and sends nothing when all of that holds already. The
 * server takes the settings as a whole. A form also tells what it was filled with: a value that it has left alone may
 * be on its way to become another.
 */
export function saveNotifyProps(
  values: Partial<UserNotifyProps>,
  filledWith: Partial<UserNotifyProps> = {},
): AsyncOperation<unknown> {
  const old = new Map(Object.entries(filledWith));
  const changes = Object.entries(values).filter(([name, value]) => old.get(name) !== value);
  return finishBeforeLeaving(
    inTurn<UserRecord | undefined>(async (dispatch, getState) => {
      const user = getCurrentUser(getState());
      const held = { ...getNotificationProps(user), user_id: getCurrentUserId(getState()) };
      const notify_props = { ...held, ...Object.fromEntries(changes) };
      const isDone = isEqual(held, notify_props) && !changes.some(startsReplies);
      return !user || isDone ? { data: user } : dispatch(patchMe({ notify_props }));
    }),
  );
}

/** Saves what the profile screen has changed and tells it how that went. */
export function updateUser(
  patch: UserPatch,
  onSuccess?: (user: UserRecord) => void,
  onError?: (error: ReportedError & { id?: string }) => void,
): AsyncOperation<UserRecord> {
  return async (dispatch) => {
    const result = await dispatch(updateMe(patch));
    const { data, error } = result;
    if (data) {
      onSuccess?.(data);
    }
    if (error) {
      onError?.({ ...error, message: error.message, id: error.server_error_id });
    }
    return result;
  };
}

interface ProfileChange {
  call: () => Promise<unknown>;
  /** What has changed in the person's profile, which the server doesn't send back. */
  getPatch: () => UserPatch;
  family?: RequestFamily;
  isSilent?: boolean;
}

export const changeProfile = (userId: string, { call, getPatch, ...conventions }: ProfileChange) =>
  callServer({
    ...conventions,
    call: () => confirm(call()),
    records: (_done, getState) => {
      const user = getUser(getState(), userId);
      return user ? [{ type: UserTypes.RECEIVED_PROFILE, data: { ...user, ...getPatch() } }] : [];
    },
    keepsSession: true,
  });

export const uploadProfileImage = (userId: string, image: PickedFile) =>
  finishBeforeLeaving(
    inTurn(
      changeProfile(userId, {
        call: () => uploadProfilePicture(userId, image),
        getPatch: () => ({ last_picture_update: Date.now() }),
        isSilent: true,
      }),
    ),
  );

export const setDefaultProfileImage = (userId: string) =>
  inTurn(
    changeProfile(userId, {
      call: () => Vadivi4.setDefaultProfileImage(userId),
      getPatch: () => ({ last_picture_update: 0 }),
    }),
  );

export const removeProfileImage = setDefaultProfileImage;

/** The picture that was chosen on this device and is not yet saved. */
export function setProfileImageUri(imageUri = ""): ActionRecord {
  return { type: ViewActionTypes.SET_PROFILE_IMAGE_URI, imageUri };
}

export const sendPasswordResetEmail = bindClientFunc(Vadivi4.sendPasswordResetEmail);
export const getSessions = bindClientFunc(Vadivi4.getSessions, { received: UserTypes.RECEIVED_SESSIONS });

export const getTermsOfService = bindClientFunc(Vadivi4.getTermsOfService);
export const updateMyTermsOfServiceStatus = (termsOfServiceId: string, accepted: boolean) =>
  callServer({
    call: () => Vadivi4.updateMyTermsOfServiceStatus(termsOfServiceId, accepted),
    records: (_answer, getState) => {
      const data = {
        terms_of_service_create_at: Date.now(),
        terms_of_service_id: termsOfServiceId,
        user_id: getCurrentUserId(getState()),
      };
      return accepted ? [{ type: UserTypes.RECEIVED_TERMS_OF_SERVICE_STATUS, data }] : [];
    },
  });

/** Keeps the zone of a user who chose none at that of the device. */
export function autoUpdateTimezone(deviceTimezone: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const timezone = getUserTimezone(getState(), getCurrentUserId(getState()));
    if (timezone.useAutomaticTimezone && timezone.automaticTimezone !== deviceTimezone) {
      dispatch(
        updateMe({
          timezone: { ...timezone, useAutomaticTimezone: "true", automaticTimezone: deviceTimezone },
        }),
      );
    }
  };
}
