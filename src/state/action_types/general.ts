/*
 * Names the app-wide records. Endings that a family lacks are written out beside it: the WEBSOCKET
 * family gives _REQUEST, _SUCCESS and _FAILURE, so WEBSOCKET_CLOSED, like PING_RESET, is a record
 * of its own.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const GeneralTypes = actionTypes({
  families: [
    "PING",
    "CLIENT_CONFIG",
    "DATA_RETENTION_POLICY",
    "LOG_CLIENT_ERROR",
    "SUPPORTED_TIMEZONES",
    "WEBSOCKET",
    "REDIRECT_LOCATION",
  ],
  records: [
    "RECEIVED_APP_STATE",
    "RECEIVED_APP_CREDENTIALS",
    "REMOVED_APP_CREDENTIALS",
    "RECEIVED_APP_DEVICE_TOKEN",
    "PING_RESET",
    "RECEIVED_SERVER_VERSION",
    "CLIENT_CONFIG_RECEIVED",
    "CLIENT_CONFIG_RESET",
    "RECEIVED_DATA_RETENTION_POLICY",
    "SUPPORTED_TIMEZONES_RECEIVED",
    "WEBSOCKET_CLOSED",
    "PEOPLE_KNOWN",
  ],
});
