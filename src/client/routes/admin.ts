/*
 * Maps administrative calls to requests: an entry builds a route, at times with a query, body or
 * form, and hands it to one of the verbs of `request`. From there it passes through `exchange`,
 * which puts the REST base in front, refuses dot segments and sends plain objects as JSON, and on
 * to the shared `restClient`. Ids within the path go through `path` or `ldapGroup`, which keep
 * each to one segment. Nothing is stored here and no method uses `this`, so the functions also
 * work when taken out of the object.
 */
import { askAbout, form, get, PER_PAGE_DEFAULT, path, post, put, type Query, remove } from "@/client/request";
import { General } from "@/model/constants/general";
import type {
  AnalyticsRow,
  ComplianceReport,
  JobRecord,
  PluginRecord,
  PluginStatusRow,
  ServerSettings,
} from "@/model/types/admin";
import type { ChannelRecord } from "@/model/types/channels";
import type { BotRecord, GroupRecord, RoleRecord, SchemeRecord } from "@/model/types/roles";
import type { TeamRecord } from "@/model/types/teams";
import type { AuditRecord } from "@/model/types/users";
import { buildQueryString } from "@/utils/query_string";

/**
 * The values also become part of a route, where an "s" is added to them: "team" leads to `/teams`.
 */
type SyncableType = "team" | "channel";

/** The key of a directory entry, in which "/", "?" and "#" may occur. */
const ldapGroup = (key: string) => `/ldap/groups/${encodeURIComponent(key)}/link`;

/**
 * Already holds "/" and "?", so callers append it to the result of `path`; passed in as a segment,
 * it would have these escaped and lose its query.
 */
const withoutGroupMembers = (groupIds: string[], page: number, perPage: number) =>
  `/members_minus_group_members?group_ids=${groupIds.join(",")}&page=${page}&per_page=${perPage}`;

/**
 * Paging is written after the filter, so a filter that names `page` or `per_page` cannot override
 * the arguments.
 */
const getBots = (page = 0, perPage = PER_PAGE_DEFAULT, filter: Query = {}) =>
  get<BotRecord[]>("/bots", { ...filter, page, per_page: perPage });

export const adminRoutes = {
  // An id such as "a/b" becomes "a%2Fb" and stays one segment. The escape leaves ".." as it is,
  // but `exchange` then rejects with a `ClientError` before a request goes out.
  getJob: (jobId: string) => get<JobRecord>(path`/jobs/${jobId}`),
  getJobs: (page = 0, perPage = PER_PAGE_DEFAULT) => get<JobRecord[]>("/jobs", { page, per_page: perPage }),
  getJobsByType: (type: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<JobRecord[]>(path`/jobs/type/${type}`, { page, per_page: perPage }),
  createJob: (job: Partial<JobRecord>) => post<JobRecord>("/jobs", job),
  // No body is sent. As with the other posts here, a reply whose data is null rejects as invalid,
  // whereas `put` and `remove` accept it.
  cancelJob: (jobId: string) => post(path`/jobs/${jobId}/cancel`),

  // This route names its page size `logs_per_page`, not `per_page`, and has a default of its own.
  getLogs: (page = 0, perPage: number = General.LOGS_PAGE_SIZE_DEFAULT) =>
    get<string[]>("/logs", { page, logs_per_page: perPage }),
  getAudits: (page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<AuditRecord[]>("/audits", { page, per_page: perPage }),
  getConfig: () => get<ServerSettings>("/config"),
  updateConfig: (config: ServerSettings) => put<ServerSettings>("/config", config),
  reloadConfig: () => post("/config/reload"),
  getEnvironmentConfig: () => get<Record<string, unknown>>("/config/environment"),
  testEmail: (config: ServerSettings) => post("/email/test", config),
  testS3Connection: (config: ServerSettings) => post("/file/s3_test", config),
  testElasticsearch: (config: ServerSettings) => post("/elasticsearch/test", config),
  purgeElasticsearchIndexes: () => post("/elasticsearch/purge_indexes"),
  invalidateCaches: () => post("/caches/invalidate"),
  recycleDatabase: () => post("/database/recycle"),
  getClusterStatus: () => get<unknown[]>("/cluster/status"),
  getAnalytics: (name = "standard", teamId = "") =>
    get<AnalyticsRow[]>("/analytics/old", { name, team_id: teamId }),
  createComplianceReport: (report: Partial<ComplianceReport>) =>
    post<ComplianceReport>("/compliance/reports", report),
  getComplianceReport: (reportId: string) => get<ComplianceReport>(path`/compliance/reports/${reportId}`),
  getComplianceReports: (page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<ComplianceReport[]>("/compliance/reports", { page, per_page: perPage }),

  // The shorthand makes the parameter's name the name of the form part, so renaming `image` would
  // change what the server receives.
  uploadBrandImage: (image: Blob) => post("/brand/image", form({ image })),
  deleteBrandImage: () => remove("/brand/image"),
  testLdap: () => post("/ldap/test"),
  syncLdap: () => post("/ldap/sync"),
  // Here the options come last, unlike the filter of `getBots`, so a `page` or `per_page` among
  // them wins over the arguments.
  getLdapGroups: (page = 0, perPage = PER_PAGE_DEFAULT, options: Query = {}) =>
    get("/ldap/groups", { page, per_page: perPage, ...options }),
  // Linking and unlinking share one address and differ only in the method. A key "cn=a/b" goes out
  // as "cn%3Da%2Fb".
  linkLdapGroup: (key: string) => post(ldapGroup(key)),
  unlinkLdapGroup: (key: string) => remove(ldapGroup(key)),
  getSamlCertificateStatus: () => get<Record<string, unknown>>("/saml/certificate/status"),
  // The three uploads send their file under the same part name, `certificate`; only the route
  // tells the server which one it is.
  uploadPublicSamlCertificate: (certificate: Blob) => post("/saml/certificate/public", form({ certificate })),
  uploadPrivateSamlCertificate: (certificate: Blob) =>
    post("/saml/certificate/private", form({ certificate })),
  uploadIdpSamlCertificate: (certificate: Blob) => post("/saml/certificate/idp", form({ certificate })),
  deletePublicSamlCertificate: () => remove("/saml/certificate/public"),
  deletePrivateSamlCertificate: () => remove("/saml/certificate/private"),
  deleteIdpSamlCertificate: () => remove("/saml/certificate/idp"),

  getRole: (roleId: string) => get<RoleRecord>(path`/roles/${roleId}`),
  getRoleByName: (name: string) => get<RoleRecord>(path`/roles/name/${name}`),
  // The names travel in the body of a post, although nothing is changed. An empty list resolves to
  // an empty array without a request.
  getRolesByNames: (names: string[]) => askAbout<RoleRecord>("/roles/names", names),
  patchRole: (roleId: string, patch: Partial<RoleRecord>) =>
    put<RoleRecord>(path`/roles/${roleId}/patch`, patch),

  getSchemes: (scope = "", page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<SchemeRecord[]>("/schemes", { scope, page, per_page: perPage }),
  createScheme: (scheme: Partial<SchemeRecord>) => post<SchemeRecord>("/schemes", scheme),
  getScheme: (schemeId: string) => get<SchemeRecord>(path`/schemes/${schemeId}`),
  deleteScheme: (schemeId: string) => remove(path`/schemes/${schemeId}`),
  patchScheme: (schemeId: string, patch: Partial<SchemeRecord>) =>
    put<SchemeRecord>(path`/schemes/${schemeId}/patch`, patch),
  getSchemeTeams: (schemeId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<TeamRecord[]>(path`/schemes/${schemeId}/teams`, { page, per_page: perPage }),
  getSchemeChannels: (schemeId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<ChannelRecord[]>(path`/schemes/${schemeId}/channels`, { page, per_page: perPage }),

  // Form parts are text or blobs, so the flag is sent as the word "true". Without `force` the part
  // is left out altogether.
  uploadPlugin: (plugin: Blob, force = false) =>
    post<PluginRecord>("/plugins", form(force ? { force: "true", plugin } : { plugin })),
  // The second argument of `post` is a body, so parameters meant for the query have to be built
  // into the route. Here `force` is handed over even when it is false.
  installPluginFromUrl: (url: string, force = false) =>
    post<PluginRecord>(`/plugins/install_from_url${buildQueryString({ plugin_download_url: url, force })}`),
  getPlugins: () => get<{ active: PluginRecord[]; inactive: PluginRecord[] }>("/plugins"),
  getPluginStatuses: () => get<PluginStatusRow[]>("/plugins/statuses"),
  removePlugin: (pluginId: string) => remove(path`/plugins/${pluginId}`),
  getWebappPlugins: () => get<unknown[]>("/plugins/webapp"),
  enablePlugin: (pluginId: string) => post(path`/plugins/${pluginId}/enable`),
  disablePlugin: (pluginId: string) => post(path`/plugins/${pluginId}/disable`),

  getGroup: (groupId: string) => get<GroupRecord>(path`/groups/${groupId}`),
  getGroupMembers: (groupId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get(path`/groups/${groupId}/members`, { page, per_page: perPage }),
  getGroupSyncables: (groupId: string, type: SyncableType) => get(path`/groups/${groupId}/${type}s`),
  // For group "g1", syncable "t1" and type "team" this posts the patch to
  // `/groups/g1/teams/t1/link`; unlinking sends a delete to the same address.
  linkGroupSyncable: (groupId: string, syncableId: string, type: SyncableType, patch: unknown) =>
    post(path`/groups/${groupId}/${type}s/${syncableId}/link`, patch),
  unlinkGroupSyncable: (groupId: string, syncableId: string, type: SyncableType) =>
    remove(path`/groups/${groupId}/${type}s/${syncableId}/link`),
  // Team "t1" with groups "a" and "b", page 0 and 60 per page gives
  // `/teams/t1/members_minus_group_members?group_ids=a,b&page=0&per_page=60`. As the query is
  // already in the route, none is passed to `get`.
  teamMembersMinusGroupMembers: (teamId: string, groupIds: string[], page: number, perPage: number) =>
    get(path`/teams/${teamId}` + withoutGroupMembers(groupIds, page, perPage)),
  channelMembersMinusGroupMembers: (channelId: string, groupIds: string[], page: number, perPage: number) =>
    get(path`/channels/${channelId}` + withoutGroupMembers(groupIds, page, perPage)),

  createBot: (bot: Partial<BotRecord>) => post<BotRecord>("/bots", bot),
  patchBot: (botId: string, patch: Partial<BotRecord>) => put<BotRecord>(path`/bots/${botId}`, patch),
  getBot: (botId: string) => get<BotRecord>(path`/bots/${botId}`),
  // Calls the function above, not this property. An argument left out arrives there as undefined,
  // so the defaults of page 0 and 60 entries still apply.
  getBots: (page?: number, perPage?: number) => getBots(page, perPage),
  getBotsIncludeDeleted: (page?: number, perPage?: number) =>
    getBots(page, perPage, { include_deleted: true }),
  getBotsOrphaned: (page?: number, perPage?: number) => getBots(page, perPage, { only_orphaned: true }),
  disableBot: (botId: string) => post<BotRecord>(path`/bots/${botId}/disable`),
  enableBot: (botId: string) => post<BotRecord>(path`/bots/${botId}/enable`),
  // Both ids stand in the route and are escaped one by one, so the post needs no body.
  assignBot: (botId: string, ownerId: string) => post<BotRecord>(path`/bots/${botId}/assign/${ownerId}`),
};
