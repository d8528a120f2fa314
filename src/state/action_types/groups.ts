/*
 * Names the group records. One family covers linking for teams and channels alike, whereas the
 * plain records keep them apart, as in LINKED_GROUP_TEAM and LINKED_GROUP_CHANNEL.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const GroupTypes = actionTypes({
  families: [
    "LINK_GROUP_SYNCABLE",
    "UNLINK_GROUP_SYNCABLE",
    "GET_GROUP_SYNCABLES",
    "GET_GROUP_MEMBERS",
    "GET_GROUP",
  ],
  records: [
    "LINKED_GROUP_TEAM",
    "LINKED_GROUP_CHANNEL",
    "UNLINKED_GROUP_TEAM",
    "UNLINKED_GROUP_CHANNEL",
    "RECEIVED_GROUP_TEAMS",
    "RECEIVED_GROUP_CHANNELS",
    "RECEIVED_GROUP_MEMBERS",
    "RECEIVED_GROUP",
  ],
});
