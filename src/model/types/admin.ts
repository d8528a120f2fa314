/*
 * Describes the state kept for server administration, together with that of alerts and jobs.
 * Records with an open index signature accept further fields, which are typed unknown and have to
 * be narrowed before use.
 */
import type { AuditRecord, UserAccessTokenRecord } from "@/model/types/users";

export interface PluginRecord {
  id: string;
  active?: boolean;
  [field: string]: unknown;
}

/** One plugin on one server of a cluster. */
export interface PluginStatusRow {
  plugin_id: string;
  cluster_id: string;
  version: string;
  state: number;
  name: string;
  description: string;
}

/** One plugin over all servers of a cluster. */
export interface PluginStatusRecord {
  id: string;
  name: string;
  description: string;
  version: string;
  is_prepackaged: boolean;
  active: boolean;
  state: number;
  /**
   * Version and state recur here for each server, beside the single values on the record itself.
   */
  instances: { cluster_id: string; version: string; state: number }[];
}

export interface LdapGroupRecord {
  primary_key: string;
  /**
   * Null is a value of its own here, so a check against undefined alone lets it through.
   */
  corvane_group_id: string | null;
  has_syncables: boolean | null;
  failed?: boolean;
  [field: string]: unknown;
}

export interface AnalyticsRow {
  name: string;
  value: number;
}

/**
 * A statistic is either one number or a list of named values; typeof or Array.isArray tells which
 * before it is read.
 */
export type AnalyticsStats = Record<string, number | AnalyticsRow[]>;

export interface ServerSettings {
  /**
   * Both levels may be absent, so reading Enable takes optional chaining, and a default for when
   * nothing is set.
   */
  PluginSettings?: { PluginStates?: Record<string, { Enable: boolean }>; [setting: string]: unknown };
  [section: string]: unknown;
}

export interface ComplianceReport {
  id: string;
  [field: string]: unknown;
}

export interface AdminState {
  logs: unknown[];
  audits: Record<string, AuditRecord>;
  config: ServerSettings;
  environmentConfig: Record<string, unknown>;
  complianceReports: Record<string, ComplianceReport>;
  clusterInfo: unknown[];
  samlCertStatus: Record<string, unknown>;
  analytics: AnalyticsStats;
  teamAnalytics: Record<string, AnalyticsStats>;
  /** By user id, then by token id. */
  userAccessTokensByUser: Record<string, Record<string, UserAccessTokenRecord>>;
  /**
   * Any field of a token may be absent in this map, while the one above is typed with whole
   * records.
   */
  userAccessTokens: Record<string, Partial<UserAccessTokenRecord>>;
  plugins: Record<string, PluginRecord>;
  pluginStatuses: Record<string, PluginStatusRecord>;
  ldapGroups: Record<string, LdapGroupRecord>;
  ldapGroupsCount: number;
}

export type AlertRecord = Record<string, unknown>;

export interface AlertsState {
  /** Newest first. */
  alertStack: AlertRecord[];
}

export interface JobRecord {
  id: string;
  type: string;
  [field: string]: unknown;
}

export interface JobsState {
  jobs: Record<string, JobRecord>;
  /**
   * These lists stand beside the map of jobs, and nothing in the types ties the two together: code
   * that changes a job has to consider both.
   */
  jobsByTypeList: Record<string, JobRecord[]>;
}
