/*
 * Names the scheme records: each of the seven families has one plain counterpart, such as
 * CREATED_SCHEME for CREATE_SCHEME, so add them in pairs.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const SchemeTypes = actionTypes({
  families: [
    "GET_SCHEME",
    "GET_SCHEMES",
    "CREATE_SCHEME",
    "DELETE_SCHEME",
    "PATCH_SCHEME",
    "GET_SCHEME_TEAMS",
    "GET_SCHEME_CHANNELS",
  ],
  records: [
    "RECEIVED_SCHEME",
    "RECEIVED_SCHEMES",
    "CREATED_SCHEME",
    "DELETED_SCHEME",
    "PATCHED_SCHEME",
    "RECEIVED_SCHEME_TEAMS",
    "RECEIVED_SCHEME_CHANNELS",
  ],
});
