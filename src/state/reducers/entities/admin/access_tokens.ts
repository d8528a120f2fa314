/*
 * Keeps access tokens in two tables, one by user and then token, the other flat by token. The same
 * records feed both, so a new token record needs a handler in each. They don't treat all records
 * alike: a general list replaces the tokens of the users it names in the first table, but is only
 * added to the second.
 */
import type { AdminState } from "@/model/types/admin";
import type { UserAccessTokenRecord } from "@/model/types/users";
import { AdminTypes } from "@/state/action_types/admin";
import { UserTypes } from "@/state/action_types/users";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { getOwn, updateEntry, withEntry, withItems, withoutKey } from "@/state/reducers/records";
import { groupBy } from "@/utils/group_by";

type TokensByUser = AdminState["userAccessTokensByUser"];
type Tokens = AdminState["userAccessTokens"];
type TokensOfUser = TokensByUser[string];

const getId = ({ id = "" }: Partial<UserAccessTokenRecord>) => id;

/** The records of a change name the token, not its user. */
function changeOwner(
  state: TokensByUser,
  tokenId: string,
  change: (tokens: TokensOfUser) => TokensOfUser,
): TokensByUser {
  // Looks through the users one after another for the one whose table holds the token.
  const ownerId = Object.keys(state).find((userId) => state[userId]?.[tokenId]);
  // An unknown token leaves the very same state, so nothing redraws.
  return ownerId === undefined ? state : updateEntry(state, ownerId, change);
}

/**
 * Copies only the owner's table and the one token in it: disabling b1 of bob leaves ann's table
 * untouched.
 */
function activateOfUser(state: TokensByUser, tokenId: string, isActive: boolean): TokensByUser {
  return changeOwner(state, tokenId, (tokens) =>
    updateEntry(tokens, tokenId, (token) => ({ ...token, is_active: isActive })),
  );
}

/**
 * Adds to the tokens already kept for the user, and starts an empty table for a user not seen
 * before.
 */
function receiveOfUser(state: TokensByUser, userId: string, tokens: UserAccessTokenRecord[]): TokensByUser {
  return withEntry(state, userId, withItems(getOwn(state, userId) ?? {}, tokens, getId));
}

export const userAccessTokensByUser = createReducer<TokensByUser>(NOTHING, {
  [AdminTypes.RECEIVED_USER_ACCESS_TOKEN]: (state, { data }) => receiveOfUser(state, data.user_id, [data]),
  // Filed under the user whom the record names, not the `user_id` of the tokens.
  [AdminTypes.RECEIVED_USER_ACCESS_TOKENS_FOR_USER]: (state, { data, userId }) =>
    receiveOfUser(state, userId, data),
  // Each named user's table is built anew from an empty one, so tokens absent from the list
  // disappear: ann with a1 ends with only a2 after a list of a2. Users not in the list keep
  // theirs, as the reduction starts from the present state.
  [AdminTypes.RECEIVED_USER_ACCESS_TOKENS]: (state, { data }) =>
    [...groupBy(data, (token) => token.user_id)].reduce(
      (users, [userId, tokens]) => withEntry(users, userId, withItems({}, tokens, getId)),
      state,
    ),
  [UserTypes.REVOKED_USER_ACCESS_TOKEN]: (state, { data }) =>
    changeOwner(state, data, (tokens) => withoutKey(tokens, data)),
  [UserTypes.ENABLED_USER_ACCESS_TOKEN]: (state, { data }) => activateOfUser(state, data, true),
  [UserTypes.DISABLED_USER_ACCESS_TOKEN]: (state, { data }) => activateOfUser(state, data, false),
});

/**
 * Asks only for `data`, so it serves both list records directly; a single token is wrapped in a
 * list first.
 */
const receiveTokens = (state: Tokens, { data }: { data: UserAccessTokenRecord[] }) =>
  withItems(state, data, getId);

/**
 * Unlike the table by user, this makes an entry for an unknown token, holding nothing but
 * `is_active`. Readers can't count on the other fields being there.
 */
const activate = (state: Tokens, tokenId: string, isActive: boolean) =>
  withEntry(state, tokenId, { ...getOwn(state, tokenId), is_active: isActive });

export const userAccessTokens = createReducer<Tokens>(NOTHING, {
  [AdminTypes.RECEIVED_USER_ACCESS_TOKEN]: (state, { data }) => receiveTokens(state, { data: [data] }),
  [AdminTypes.RECEIVED_USER_ACCESS_TOKENS_FOR_USER]: receiveTokens,
  [AdminTypes.RECEIVED_USER_ACCESS_TOKENS]: receiveTokens,
  [UserTypes.REVOKED_USER_ACCESS_TOKEN]: (state, { data }) => withoutKey(state, data),
  [UserTypes.ENABLED_USER_ACCESS_TOKEN]: (state, { data }) => activate(state, data, true),
  [UserTypes.DISABLED_USER_ACCESS_TOKEN]: (state, { data }) => activate(state, data, false),
});
