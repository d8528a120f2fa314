/*
 * Keeps user ids in sets filed under the id of a team or channel, with separate tables for users
 * inside and outside, and one flat set for users without a team. The helpers at the top take the
 * owner id and the user ids out of a payload and leave the change to `addIds` or `removeIds`. A
 * record such as `RECEIVED_PROFILE_IN_TEAM` adds to one table and removes from its counterpart, so
 * the user moves across in one dispatch.
 */
import type { UserRecord } from "@/model/types/users";
import { ChannelTypes } from "@/state/action_types/channels";
import { UserTypes } from "@/state/action_types/users";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { addIds, type IdSets, removeIds } from "@/state/reducers/id_sets";

interface OneUser {
  data: { id: string; user_id: string };
}

interface UserList {
  id: string;
  data?: Pick<UserRecord, "id">[];
}

interface UserMap {
  id: string;
  data: Record<string, UserRecord>;
}

const getId = (user: Pick<UserRecord, "id">) => user.id;

const addOne = (state: IdSets, { data }: OneUser) => addIds(state, data.id, [data.user_id]);
/**
 * Removing from an id that has no set yet files an empty set under it, because `removeIds`
 * compares sizes and undefined differs from 0.
 */
const removeOne = (state: IdSets, { data }: OneUser) => removeIds(state, data.id, [data.user_id]);
/**
 * A payload without `data` changes nothing, while an empty list for an id not held yet files an
 * empty set.
 */
const addList = (state: IdSets, { id, data }: UserList) =>
  data ? addIds(state, id, data.map(getId)) : state;
const removeList = (state: IdSets, { id, data }: UserList) =>
  data ? removeIds(state, id, data.map(getId)) : state;
const addMap = (state: IdSets, { id, data }: UserMap) => addIds(state, id, Object.keys(data));

export const profilesInTeam = createReducer<IdSets>(NOTHING, {
  [UserTypes.RECEIVED_PROFILE_IN_TEAM]: addOne,
  [UserTypes.RECEIVED_PROFILES_LIST_IN_TEAM]: addList,
  [UserTypes.RECEIVED_PROFILES_IN_TEAM]: addMap,
  [UserTypes.RECEIVED_PROFILE_NOT_IN_TEAM]: removeOne,
  [UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_TEAM]: removeList,
});

export const profilesNotInTeam = createReducer<IdSets>(NOTHING, {
  [UserTypes.RECEIVED_PROFILE_IN_TEAM]: removeOne,
  [UserTypes.RECEIVED_PROFILES_LIST_IN_TEAM]: removeList,
  [UserTypes.RECEIVED_PROFILE_NOT_IN_TEAM]: addOne,
  [UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_TEAM]: addList,
});

export const profilesInChannel = createReducer<IdSets>(NOTHING, {
  [UserTypes.RECEIVED_PROFILE_IN_CHANNEL]: addOne,
  [UserTypes.RECEIVED_PROFILES_LIST_IN_CHANNEL]: addList,
  [UserTypes.RECEIVED_PROFILES_IN_CHANNEL]: addMap,
  [UserTypes.RECEIVED_PROFILE_NOT_IN_CHANNEL]: removeOne,
  // This payload names its owner `channel_id` where `OneUser` has `id`, so `removeOne` doesn't fit
  // here.
  [ChannelTypes.CHANNEL_MEMBER_REMOVED]: (state, { data }) =>
    removeIds(state, data.channel_id, [data.user_id]),
});

export const profilesNotInChannel = createReducer<IdSets>(NOTHING, {
  [UserTypes.RECEIVED_PROFILE_IN_CHANNEL]: removeOne,
  [UserTypes.RECEIVED_PROFILE_NOT_IN_CHANNEL]: addOne,
  [UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_CHANNEL]: addList,
  [UserTypes.RECEIVED_PROFILES_NOT_IN_CHANNEL]: addMap,
  [ChannelTypes.CHANNEL_MEMBER_ADDED]: (state, { data }) => removeIds(state, data.channel_id, [data.user_id]),
});

/**
 * Returns the very set it was given when that holds all the ids, as it does for an empty list. {a}
 * with [a, b] gives a new {a, b}.
 */
const addToSet = (held: ReadonlySet<string>, ids: string[]) =>
  ids.every((id) => held.has(id)) ? held : new Set([...held, ...ids]);

export const profilesWithoutTeam = createReducer<ReadonlySet<string>>(new Set(), {
  // All values of the payload are filed as user ids, whatever their keys, so it must carry nothing
  // else.
  [UserTypes.RECEIVED_PROFILE_WITHOUT_TEAM]: (state, { data }) => addToSet(state, Object.values(data)),
  [UserTypes.RECEIVED_PROFILES_LIST_WITHOUT_TEAM]: (state, { data }) => addToSet(state, data.map(getId)),
  // Filtering builds a new set even when nothing is dropped, so a user who isn't in the set is
  // handled first.
  [UserTypes.RECEIVED_PROFILE_IN_TEAM]: (state, { data }) =>
    state.has(data.user_id) ? new Set([...state].filter((id) => id !== data.user_id)) : state,
});
