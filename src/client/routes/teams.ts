/*
 * Builds the requests for teams, their members, invitations, icons and imports. Single records are
 * addressed by route, lists are paged through the query, and changes go out as a body or a form.
 * No entry keeps state or calls another; the promise of the request helper is what the caller
 * gets, including its failure. Invitations are redeemed at one shared route, with the proof in the
 * query string and no body.
 */
import { askAbout, form, get, PER_PAGE_DEFAULT, path, post, put, remove } from "@/client/request";
import type { TeamMemberRecord, TeamRecord, TeamStatsRecord, TeamUnreadRecord } from "@/model/types/teams";
import { buildQueryString } from "@/utils/query_string";

type TeamPatch = Partial<TeamRecord>;
type TeamPatchWithId = TeamPatch & Pick<TeamRecord, "id">;

export interface TeamsWithCount {
  teams: TeamRecord[];
  total_count: number;
}

/** The total count is part of the answer only for those who ask for it. */
function getTeams(page?: number, perPage?: number, includeTotalCount?: false): Promise<TeamRecord[]>;
/**
 * A literal true is needed for this shape. A variable of type boolean matches neither signature,
 * so the caller has to decide before the call.
 */
function getTeams(page: number, perPage: number, includeTotalCount: true): Promise<TeamsWithCount>;
/**
 * Returns unknown because the flag decides between a plain list and a list with its count. The
 * flag is sent even when false, and the answer is not checked against the overloads.
 */
function getTeams(page = 0, perPage = PER_PAGE_DEFAULT, includeTotalCount = false): Promise<unknown> {
  return get("/teams", { page, per_page: perPage, include_total_count: includeTotalCount });
}

export const teamRoutes = {
  createTeam: (team: TeamPatch) => post<TeamRecord>("/teams", team),
  updateTeam: (team: TeamPatchWithId) => put<TeamRecord>(path`/teams/${team.id}`, team),
  // Like updateTeam it reads the id from the object and sends that object as the body; the /patch
  // suffix tells the two requests apart.
  patchTeam: (patch: TeamPatchWithId) => put<TeamRecord>(path`/teams/${patch.id}/patch`, patch),
  updateTeamScheme: (teamId: string, schemeId: string) =>
    put(path`/teams/${teamId}/scheme`, { scheme_id: schemeId }),
  deleteTeam: (teamId: string) => remove(path`/teams/${teamId}`),
  getTeam: (teamId: string) => get<TeamRecord>(path`/teams/${teamId}`),
  getTeamByName: (teamName: string) => get<TeamRecord>(path`/teams/name/${teamName}`),
  checkIfTeamExists: (teamName: string) => get<{ exists: boolean }>(path`/teams/name/${teamName}/exists`),
  getTeams,
  searchTeams: (term: string) => post<TeamRecord[]>("/teams/search", { term }),
  getTeamStats: (teamId: string) => get<TeamStatsRecord>(path`/teams/${teamId}/stats`),

  getMyTeams: () => get<TeamRecord[]>("/users/me/teams"),
  getTeamsForUser: (userId: string) => get<TeamRecord[]>(path`/users/${userId}/teams`),
  getMyTeamMembers: () => get<TeamMemberRecord[]>("/users/me/teams/members"),
  getTeamMembersForUser: (userId: string) => get<TeamMemberRecord[]>(path`/users/${userId}/teams/members`),
  getMyTeamUnreads: () => get<TeamUnreadRecord[]>("/users/me/teams/unread"),

  getTeamMembers: (teamId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<TeamMemberRecord[]>(path`/teams/${teamId}/members`, { page, per_page: perPage }),
  getTeamMember: (teamId: string, userId: string) =>
    get<TeamMemberRecord>(path`/teams/${teamId}/members/${userId}`),
  // The route ends in ids and the ids go separately to askAbout, typed by the single record and
  // not by an array.
  getTeamMembersByIds: (teamId: string, userIds: string[]) =>
    askAbout<TeamMemberRecord>(path`/teams/${teamId}/members/ids`, userIds),
  // The team comes first, unlike addToChannel, which starts with the user. The team id appears in
  // the route and again in the body.
  addToTeam: (teamId: string, userId: string) =>
    post<TeamMemberRecord>(path`/teams/${teamId}/members`, { user_id: userId, team_id: teamId }),
  // Repeats the team id in each entry, because the body is a list of memberships and not of user
  // ids. For team "t1" and users "u1" and "u2" it sends two objects, both with team_id "t1". Order
  // and duplicates are kept, and an empty list is still posted.
  addUsersToTeam: (teamId: string, userIds: string[]) =>
    post<TeamMemberRecord[]>(
      path`/teams/${teamId}/members/batch`,
      userIds.map((userId) => ({ team_id: teamId, user_id: userId })),
    ),
  removeFromTeam: (teamId: string, userId: string) => remove(path`/teams/${teamId}/members/${userId}`),
  updateTeamMemberRoles: (teamId: string, userId: string, roles: string) =>
    put(path`/teams/${teamId}/members/${userId}/roles`, { roles }),
  // The booleans are told apart by position alone, user before admin, and are renamed to
  // scheme_user and scheme_admin for the body.
  updateTeamMemberSchemeRoles: (teamId: string, userId: string, schemeUser: boolean, schemeAdmin: boolean) =>
    put(path`/teams/${teamId}/members/${userId}/schemeRoles`, {
      scheme_user: schemeUser,
      scheme_admin: schemeAdmin,
    }),

  joinTeam: (inviteId: string) =>
    post<TeamMemberRecord>(`/teams/members/invite${buildQueryString({ invite_id: inviteId })}`),
  // Goes to the same route as joinTeam but can also carry a token. Someone who holds just an
  // invite id passes an empty token first, since the id is the second argument.
  addToTeamFromInvite: (token = "", inviteId = "") =>
    post<TeamMemberRecord>(`/teams/members/invite${buildQueryString({ token, invite_id: inviteId })}`),
  // The answer is typed as partial, so a caller must be ready for any field of the team to be
  // absent.
  getTeamInviteInfo: (inviteId: string) => get<Partial<TeamRecord>>(path`/teams/invite/${inviteId}`),
  sendEmailInvitesToTeam: (teamId: string, emails: string[]) =>
    post(path`/teams/${teamId}/invite/email`, emails),
  invalidateAllEmailInvites: () => remove("/teams/invites/email"),

  // The size is written as text because form fields are strings or files: a file of 2048 bytes
  // gives filesize "2048".
  importTeam: (teamId: string, file: File, importFrom: string) =>
    post(path`/teams/${teamId}/import`, form({ file, filesize: `${file.size}`, importFrom })),
  setTeamIcon: (teamId: string, image: Blob) => post(path`/teams/${teamId}/image`, form({ image })),
  removeTeamIcon: (teamId: string) => remove(path`/teams/${teamId}/image`),
};
