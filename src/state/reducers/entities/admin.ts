import { combineReducers } from "redux";
import type { AdminState } from "@/model/types/admin";
import { AdminTypes } from "@/state/action_types/admin";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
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

const NO_LIST: unknown[] = [];
const NO_AUDITS: AdminState["audits"] = {};
const NO_CONFIG: AdminState["config"] = {};
const NO_ENVIRONMENT: AdminState["environmentConfig"] = {};
const NO_REPORTS: AdminState["complianceReports"] = {};
const NO_CERTIFICATES: AdminState["samlCertStatus"] = {};
const NO_ANALYTICS: AdminState["analytics"] = {};
const NO_TEAM_ANALYTICS: AdminState["teamAnalytics"] = {};
const NO_GROUPS: AdminState["ldapGroups"] = {};

const getId = ({ id }: { id: string }) => id;

const logs = createReducer(NO_LIST, {
  [AdminTypes.RECEIVED_LOGS]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_LIST,
});

const audits = createReducer(NO_AUDITS, {
  [AdminTypes.RECEIVED_AUDITS]: (state, { data }) => withItems(state, data, getId),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_AUDITS,
});

function switchPlugin(
  config: AdminState["config"],
  pluginId: string,
  isEnabled: boolean,
): AdminState["config"] {
  const settings = config.PluginSettings;
  const states = { ...settings?.PluginStates, [pluginId]: { Enable: isEnabled } };
  return { ...config, PluginSettings: { ...settings, PluginStates: states } };
}

const config = createReducer(NO_CONFIG, {
  [AdminTypes.RECEIVED_CONFIG]: (state, { data }) => keepEqual(state, data),
  [AdminTypes.ENABLED_PLUGIN]: (state, { data }) => switchPlugin(state, data, true),
  [AdminTypes.DISABLED_PLUGIN]: (state, { data }) => switchPlugin(state, data, false),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_CONFIG,
});

const environmentConfig = createReducer(NO_ENVIRONMENT, {
  [AdminTypes.RECEIVED_ENVIRONMENT_CONFIG]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_ENVIRONMENT,
});

const complianceReports = createReducer(NO_REPORTS, {
  [AdminTypes.RECEIVED_COMPLIANCE_REPORT]: (state, { data }) => withItems(state, [data], getId),
  [AdminTypes.RECEIVED_COMPLIANCE_REPORTS]: (state, { data }) => withItems(state, data, getId),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_REPORTS,
});

const clusterInfo = createReducer(NO_LIST, {
  [AdminTypes.RECEIVED_CLUSTER_STATUS]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_LIST,
});

const samlCertStatus = createReducer(NO_CERTIFICATES, {
  [AdminTypes.RECEIVED_SAML_CERT_STATUS]: (state, { data }) => keepEqual(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_CERTIFICATES,
});

const analytics = createReducer(NO_ANALYTICS, {
  [AdminTypes.RECEIVED_SYSTEM_ANALYTICS]: (state, { data, name }) =>
    withFields(state, convertAnalyticsRowsToStats(data, name)),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_ANALYTICS,
});

const teamAnalytics = createReducer(NO_TEAM_ANALYTICS, {
  [AdminTypes.RECEIVED_TEAM_ANALYTICS]: (state, { data, name, teamId }) =>
    withEntry(state, teamId, { ...getOwn(state, teamId), ...convertAnalyticsRowsToStats(data, name) }),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_TEAM_ANALYTICS,
});

const failGroup = (state: AdminState["ldapGroups"], { data }: { data: string }) =>
  updateEntry(state, data, (group) => ({ ...group, failed: true }));

const ldapGroups = createReducer(NO_GROUPS, {
  [AdminTypes.RECEIVED_LDAP_GROUPS]: (state, { data }) =>
    withOnlyItems(state, data.groups, (group) => group.primary_key),
  [AdminTypes.LINKED_LDAP_GROUP]: (state, { data }) => updateEntry(state, data.primary_key, () => data),
  [AdminTypes.UNLINKED_LDAP_GROUP]: (state, { data }) =>
    updateEntry(state, data, (group) => ({
      ...group,
      corvane_group_id: null,
      has_syncables: null,
      failed: false,
    })),
  [AdminTypes.LINK_LDAP_GROUP_FAILURE]: failGroup,
  [AdminTypes.UNLINK_LDAP_GROUP_FAILURE]: failGroup,
  [UserTypes.LOGOUT_SUCCESS]: () => NO_GROUPS,
});

const ldapGroupsCount = createReducer(0, {
  [AdminTypes.RECEIVED_LDAP_GROUPS]: (_state, { data }) => data.count,
  [UserTypes.LOGOUT_SUCCESS]: () => 0,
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
