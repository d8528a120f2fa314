/*
 * Names the role records; ROLE_DELETED and SET_PENDING_ROLES have no family here.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const RoleTypes = actionTypes({
  families: ["ROLES_BY_NAMES", "ROLE_BY_NAME", "ROLE_BY_ID", "EDIT_ROLE"],
  records: ["RECEIVED_ROLES", "RECEIVED_ROLE", "ROLE_DELETED", "SET_PENDING_ROLES"],
});
