import { createReducer } from "@/state/reducers/create_reducer";
import type { AdminState } from "@/state/types/admin";

const initialState: AdminState = {
  logs: [],
  audits: {},
  config: {},
  environmentConfig: {},
  complianceReports: {},
  clusterInfo: [],
  samlCertStatus: {},
  analytics: {},
  teamAnalytics: {},
  userAccessTokensByUser: {},
  userAccessTokens: {},
  plugins: {},
  pluginStatuses: {},
  ldapGroups: {},
  ldapGroupsCount: 0,
};

export const adminReducer = createReducer(initialState, {});
