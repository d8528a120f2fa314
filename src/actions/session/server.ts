/*
 * Asks the server about itself: whether it is there, how it is configured, which time zones it
 * knows, how long it keeps messages and where a shortened link leads. Each request is handed to
 * callServer or bindClientFunc together with the records that its answer puts into the store. Two
 * results lead further: a loaded configuration decides about the retention policy, and a received
 * version sets off the roles that have waited for it.
 */
import { type AsyncOperation, bindClientFunc, callServer, toOperation } from "@/actions/conventions";
import { loadRolesIfNeeded } from "@/actions/session/roles";
import { Vadivi4 } from "@/client/vadivi4";
import { isMinimumServerVersion } from "@/model/server_version";
import type { ReportedError } from "@/model/types/errors";
import type { ServerConfig } from "@/model/types/general";
import { getCurrentUserId } from "@/selectors/common";
import { getServerVersion } from "@/selectors/general";
import { GeneralTypes } from "@/state/action_types/general";
import type { Operation } from "@/state/types/actions";
import { FormattedError } from "@/utils/formatted_error";

const noAnswer = () =>
  new FormattedError(
    "mobile.server_ping_failed",
    "Cannot connect to the server. Please check your server URL and internet connection.",
  );

/** Whether there is a chat server at the client's address. Only a 401 says more than that there is none. */
export const getPing = () =>
  callServer({
    call: async () => {
      // The 401 keeps its own error so that the caller can show what the server wants. Other
      // failures, such as a lost connection or a 500, get the same message as a reply whose status
      // isn't OK.
      const answer = await Vadivi4.ping().catch((error: ReportedError) => {
        throw error.status_code === 401 ? error : noAnswer();
      });
      if (answer.status !== "OK") {
        throw noAnswer();
      }
      return answer;
    },
    family: "PING",
    keepsSession: true,
    isSilent: true,
  });

export const getClientConfig = () =>
  callServer({
    call: Vadivi4.getClientConfigOld,
    family: "CLIENT_CONFIG",
    // Besides making the record, this sets up the client from the configuration. Flags arrive as
    // text, so logging is on for "true" alone, and a missing id is replaced by the empty text.
    records: (config) => {
      Vadivi4.setEnableLogging(config.EnableDeveloper === "true");
      Vadivi4.setDiagnosticId(config.DiagnosticId ?? "");
      return [{ type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: config }];
    },
  });

/** Resolves to an empty configuration when the server gives none. */
export function loadServerConfig(): Operation<Promise<{ config: ServerConfig }>> {
  return async (dispatch, getState) => {
    // Read before the wait, so what counts is whether somebody was signed in when the load began,
    // not when it ends.
    const isSignedIn = Boolean(getCurrentUserId(getState()));
    const { data: config = {} } = await dispatch(getClientConfig());
    if (isSignedIn) {
      dispatch(loadRetentionPolicy(config));
    }
    return { config };
  };
}

export const getDataRetentionPolicy = bindClientFunc(Vadivi4.getDataRetentionPolicy, {
  family: "DATA_RETENTION_POLICY",
  received: GeneralTypes.RECEIVED_DATA_RETENTION_POLICY,
});

/** For how long the server keeps messages; without a limit, nothing is left of an earlier one. */
export function loadRetentionPolicy({ DataRetentionEnableMessageDeletion }: ServerConfig): Operation {
  return (dispatch) => {
    if (DataRetentionEnableMessageDeletion === "true") {
      // Not awaited: loadServerConfig can return the configuration while the policy is still on
      // its way.
      void dispatch(getDataRetentionPolicy());
    } else {
      dispatch({ type: GeneralTypes.RECEIVED_DATA_RETENTION_POLICY, data: {} });
    }
  };
}

export const getSupportedTimezones = bindClientFunc(Vadivi4.getTimezones, {
  family: "SUPPORTED_TIMEZONES",
  received: GeneralTypes.SUPPORTED_TIMEZONES_RECEIVED,
});

/** Where a shortened link leads. Servers that cannot say so leave it as it is. */
export const getRedirectLocation = (url: string) =>
  callServer({
    call: async (dispatch, getState) => {
      dispatch({ type: GeneralTypes.REDIRECT_LOCATION_REQUEST });
      const canAsk = isMinimumServerVersion(getServerVersion(getState()), 5, 3);
      // An old server isn't asked: with 5.2.0, canAsk is false and the link stands as its own
      // target. An empty answer falls back in the same way, but a request that throws goes to
      // failureRecords instead.
      return (canAsk && (await Vadivi4.getRedirectLocation(url))) || { location: url };
    },
    // The spread comes first, so that url stays the address that was asked about, next to the
    // location it leads to.
    records: (answer) => [{ type: GeneralTypes.REDIRECT_LOCATION_SUCCESS, data: { ...answer, url } }],
    failureRecords: (error) => [{ type: GeneralTypes.REDIRECT_LOCATION_FAILURE, data: { error, url } }],
    isSilent: true,
  });

export const resetPing = () => toOperation({ type: GeneralTypes.PING_RESET });

export function setServerVersion(version: string): AsyncOperation {
  return async (dispatch) => {
    dispatch({ type: GeneralTypes.RECEIVED_SERVER_VERSION, data: version });
    // Has to follow the dispatch above, since loadRolesIfNeeded looks up the version in the state.
    // The empty list adds no names and lets the pending ones go out at once instead of at the next
    // timer.
    dispatch(loadRolesIfNeeded([]));
    return { data: true };
  };
}
