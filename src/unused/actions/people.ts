// Operations of the server's that no screen offers yet.

import { bindClientFunc, callServer } from "@/actions/conventions";
import { loadPlaced, receivedProfiles } from "@/actions/people/users";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import { BotTypes } from "@/state/action_types/bots";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { UserTypes } from "@/state/action_types/users";

const { RECEIVED_BOT_ACCOUNT, RECEIVED_BOT_ACCOUNTS } = BotTypes;
const { PROFILE_CHUNK_SIZE, MAX_GROUP_CHANNELS_FOR_PROFILES } = General;

/**
 * Bots have a page size of their own; the user lists below use PROFILE_CHUNK_SIZE.
 */
const BOTS_CHUNK_SIZE = 20;

export const createBot = bindClientFunc(Vadivi4.createBot, { received: RECEIVED_BOT_ACCOUNT });
export const patchBot = bindClientFunc(Vadivi4.patchBot, { received: RECEIVED_BOT_ACCOUNT });
/**
 * Wrapped to give perPage its default: loadBots(2) asks for page 2 with 20 bots to a page. A page
 * left out goes to the client as undefined.
 */
export const loadBots = bindClientFunc(
  (page?: number, perPage: number = BOTS_CHUNK_SIZE) => Vadivi4.getBotsIncludeDeleted(page, perPage),
  { received: RECEIVED_BOT_ACCOUNTS },
);
export const disableBot = bindClientFunc(Vadivi4.disableBot, { received: RECEIVED_BOT_ACCOUNT });
export const enableBot = bindClientFunc(Vadivi4.enableBot, { received: RECEIVED_BOT_ACCOUNT });
export const assignBot = bindClientFunc(Vadivi4.assignBot, { received: RECEIVED_BOT_ACCOUNT });

export const updateChatAccessRuleChat = bindClientFunc(Vadivi4.updateChatAccessRuleChat, {
  family: "UPDATE_CHAT_ACCESS_RULE_CHAT",
  received: ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_CHAT_RECEIVED,
});

export const getChatAccessRules = bindClientFunc(Vadivi4.getChatAccessRules, {
  family: "GET_CHAT_ACCESS_RULES",
  received: ChatAccessRuleTypes.GET_CHAT_ACCESS_RULES_RECEIVED,
});

export const getChatAccessRulesMembers = bindClientFunc(Vadivi4.getChatAccessRulesMembers, {
  family: "GET_CHAT_ACCESS_RULES_MEMBERS",
  received: ChatAccessRuleTypes.GET_CHAT_ACCESS_RULES_MEMBERS_RECEIVED,
});

/**
 * The team id goes into the record so that the list can be filed under its team;
 * getProfilesWithoutTeam has no team to name and leaves it out.
 */
export const getProfilesNotInTeam = (teamId: string, page?: number, perPage: number = PROFILE_CHUNK_SIZE) =>
  loadPlaced(
    () => Vadivi4.getProfilesNotInTeam(teamId, page, perPage),
    (data) => ({ type: UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_TEAM, id: teamId, data }),
  );

export const getProfilesWithoutTeam = (page?: number, perPage: number = PROFILE_CHUNK_SIZE) =>
  loadPlaced(
    () => Vadivi4.getProfilesWithoutTeam(page, perPage),
    (data) => ({ type: UserTypes.RECEIVED_PROFILES_LIST_WITHOUT_TEAM, data }),
  );

export const getProfilesInGroupChannels = (channelIds: string[]) =>
  callServer({
    // Ids past MAX_GROUP_CHANNELS_FOR_PROFILES are left out of the request without an error, so a
    // caller with more channels has to split them. slice copies, so the caller's array is
    // unchanged.
    call: () => Vadivi4.getProfilesInGroupChannels(channelIds.slice(0, MAX_GROUP_CHANNELS_FOR_PROFILES)),
    // Two records per channel: who is in it, then the profiles themselves. A reply of { c1: [u1],
    // c2: [u1, u2] } gives four records, and u1 is handed to receivedProfiles twice. An empty
    // reply gives none.
    records: (usersByChannel, getState) =>
      Object.entries(usersByChannel).flatMap(([id, users]) => [
        { type: UserTypes.RECEIVED_PROFILES_LIST_IN_CHANNEL, id, data: users },
        receivedProfiles(users, getState),
      ]),
  });

/**
 * This and the two lookups below end in the same record type, so a reducer need not know how the
 * user was found.
 */
export const getUser = bindClientFunc(Vadivi4.getUser, { received: UserTypes.RECEIVED_PROFILE });

export const getUserByUsername = bindClientFunc(Vadivi4.getUserByUsername, {
  received: UserTypes.RECEIVED_PROFILE,
});

export const getUserByEmail = bindClientFunc(Vadivi4.getUserByEmail, {
  received: UserTypes.RECEIVED_PROFILE,
});

export const getStatus = bindClientFunc(Vadivi4.getStatus, { received: UserTypes.RECEIVED_STATUS });
