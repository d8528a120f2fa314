/*
 * Keeps what the system administration shows: logs, configuration, reports, statistics, tokens,
 * plugins and directory groups. Each slice has its own reducer, and one record may change several:
 * ENABLED_PLUGIN reaches both `config` and `plugins`, and RECEIVED_LDAP_GROUPS both the groups and
 * their count. All of them are made by `createReducer`, so a logout empties the whole. Many start
 * from the one shared NOTHING object, so handlers must copy and never write into the state they
 * are given.
 */
import { combineReducers } from "redux";
import type { AdminState } from "@/model/types/admin";
import { AdminTypes } from "@/state/action_types/admin";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { userAccessTokens, userAccessTokensByUser } from "@/state/reducers/entities/admin/access_tokens";
import { convertAnalyticsRowsToStats } from "@/state/reducers/entities/admin/analytics";
import { pluginStatuses, plugins } from "@/state/reducers/entities/admin/plugins";
import {
  getOwn,
  keepEqual,
  updateEntry,
  withEntry,
  withFields,
  withItems,
  withOnlyItems,
} from "@/state/reducers/records";

const getId = ({ id }: { id: string }) => id;

const logs = createReducer<unknown[]>([], {
  [AdminTypes.RECEIVED_LOGS]: (state, { data }) => keepEqual(state, data),
});

const audits = createReducer<AdminState["audits"]>(NOTHING, {
  [AdminTypes.RECEIVED_AUDITS]: (state, { data }) => withItems(state, data, getId),
});

function switchPlugin(
  config: AdminState["config"],
  pluginId: string,
  isEnabled: boolean,
): AdminState["config"] {
  // Before a configuration has arrived there are no settings; spreading undefined adds nothing, so
  // enabling `polls` on an empty config gives just PluginSettings.PluginStates.polls.Enable =
  // true.
  const settings = config.PluginSettings;
  // The plugin's own key comes last so that it overrides the old entry, which is replaced as a
  // whole.
  const states = { ...settings?.PluginStates, [pluginId]: { Enable: isEnabled } };
  return { ...config, PluginSettings: { ...settings, PluginStates: states } };
}

const config = createReducer<AdminState["config"]>(NOTHING, {
  [AdminTypes.RECEIVED_CONFIG]: (state, { data }) => keepEqual(state, data),
  [AdminTypes.ENABLED_PLUGIN]: (state, { data }) => switchPlugin(state, data, true),
  [AdminTypes.DISABLED_PLUGIN]: (state, { data }) => switchPlugin(state, data, false),
});

const environmentConfig = createReducer<AdminState["environmentConfig"]>(NOTHING, {
  [AdminTypes.RECEIVED_ENVIRONMENT_CONFIG]: (state, { data }) => keepEqual(state, data),
});

const complianceReports = createReducer<AdminState["complianceReports"]>(NOTHING, {
  // A single report is wrapped in a list so that it is filed the same way as several.
  [AdminTypes.RECEIVED_COMPLIANCE_REPORT]: (state, { data }) => withItems(state, [data], getId),
  [AdminTypes.RECEIVED_COMPLIANCE_REPORTS]: (state, { data }) => withItems(state, data, getId),
});

const clusterInfo = createReducer<unknown[]>([], {
  [AdminTypes.RECEIVED_CLUSTER_STATUS]: (state, { data }) => keepEqual(state, data),
});

const samlCertStatus = createReducer<AdminState["samlCertStatus"]>(NOTHING, {
  [AdminTypes.RECEIVED_SAML_CERT_STATUS]: (state, { data }) => keepEqual(state, data),
});

const analytics = createReducer<AdminState["analytics"]>(NOTHING, {
  // `name` decides how the rows are read. Reports add up: the daily posts stay when the standard
  // counts arrive.
  [AdminTypes.RECEIVED_SYSTEM_ANALYTICS]: (state, { data, name }) =>
    withFields(state, convertAnalyticsRowsToStats(data, name)),
});

const teamAnalytics = createReducer<AdminState["teamAnalytics"]>(NOTHING, {
  // The team's kept statistics are spread first, so a new report overrides only what it brings; a
  // team's first report starts from nothing.
  [AdminTypes.RECEIVED_TEAM_ANALYTICS]: (state, { data, name, teamId }) =>
    withEntry(state, teamId, { ...getOwn(state, teamId), ...convertAnalyticsRowsToStats(data, name) }),
});

/**
 * Only marks the group and leaves its link as it was. The record carries just the group's primary
 * key, and both failure records have this shape.
 */
const failGroup = (state: AdminState["ldapGroups"], { data }: { data: string }) =>
  updateEntry(state, data, (group) => ({ ...group, failed: true }));

const ldapGroups = createReducer<AdminState["ldapGroups"]>(NOTHING, {
  [AdminTypes.RECEIVED_LDAP_GROUPS]: (state, { data }) =>
    withOnlyItems(state, data.groups, (group) => group.primary_key),
  // The record brings the whole group, which takes the place of the old entry together with any
  // `failed` mark.
  [AdminTypes.LINKED_LDAP_GROUP]: (state, { data }) => updateEntry(state, data.primary_key, () => data),
  // Only the key arrives here, so the fields of the link are cleared by hand.
  [AdminTypes.UNLINKED_LDAP_GROUP]: (state, { data }) =>
    updateEntry(state, data, (group) => ({
      ...group,
      corvane_group_id: null,
      has_syncables: null,
      failed: false,
    })),
  [AdminTypes.LINK_LDAP_GROUP_FAILURE]: failGroup,
  [AdminTypes.UNLINK_LDAP_GROUP_FAILURE]: failGroup,
});

const ldapGroupsCount = createReducer(0, {
  // The count that the record states, not the length of its list; the two may differ.
  [AdminTypes.RECEIVED_LDAP_GROUPS]: (_state, { data }) => data.count,
});

export const adminReducer = combineReducers({
  logs,
  audits,
  config,
  environmentConfig,
  complianceReports,
  clusterInfo,
  samlCertStatus,
  analytics,
  teamAnalytics,
  userAccessTokensByUser,
  userAccessTokens,
  plugins,
  pluginStatuses,
  ldapGroups,
  ldapGroupsCount,
});
