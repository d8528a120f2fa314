import { findLocale } from "@/i18n/translations";
import { General } from "@/model/constants/general";
import type { ChannelMemberRecord } from "@/model/types/channels";
import type { UserRecord } from "@/model/types/users";
import { deviceLocale } from "@/platform/device/device_info";
import type { StoreState } from "@/state/types/store";

export const getCurrentUserId = (state: StoreState) => state.entities.users.currentUserId;

export const getUsers = (state: StoreState) => state.entities.users.profiles;

export function getCurrentUser(state: StoreState): UserRecord | undefined {
  return getUsers(state)[getCurrentUserId(state)];
}

export const getCurrentTeamId = (state: StoreState) => state.entities.teams.currentTeamId;

export const getTeams = (state: StoreState) => state.entities.teams.teams;

/** The user's own memberships, by team id. */
export const getTeamMemberships = (state: StoreState) => state.entities.teams.myMembers;

export const getCurrentChannelId = (state: StoreState) => state.entities.channels.currentChannelId;

export const getAllChannels = (state: StoreState) => state.entities.channels.channels;

/** The ids of the channels by team id; conversations, which belong to no team, stand under the empty text. */
export const getChannelsInTeam = (state: StoreState) => state.entities.channels.channelsInTeam;

/** The user's own memberships, by channel id. */
export const getMyChannelMemberships = (state: StoreState) => state.entities.channels.myMembers;

export function getMyCurrentChannelMembership(state: StoreState): ChannelMemberRecord | null {
  return getMyChannelMemberships(state)[getCurrentChannelId(state)] ?? null;
}

export function getCurrentUserLocale(
  state: StoreState,
  defaultLocale: string = General.DEFAULT_LOCALE,
): string {
  return getCurrentUser(state)?.locale || defaultLocale;
}

/** The language of the interface: the one of ours that the user has chosen, or else the device. */
export function getCurrentLocale(state: StoreState): string {
  return findLocale(getCurrentUserLocale(state, deviceLocale()));
}

/** The local picture that was chosen for the profile and is not yet uploaded. */
export const getProfileImageUri = (state: StoreState) => state.views.user.profileImageUri;
