/*
 * Joins the rows that the servers of a cluster send about their plugins into one record for each
 * plugin, with the separate servers kept as its instances.
 */
import { Plugins } from "@/model/constants/plugins";
import type { PluginStatusRecord, PluginStatusRow } from "@/model/types/admin";
import { groupBy } from "@/utils/group_by";

function joinRows(id: string, rows: PluginStatusRow[]): PluginStatusRecord {
  // Takes the first row in which the field isn't empty, in the order received.
  const findText = (field: "name" | "description" | "version") =>
    rows.find((row) => row[field])?.[field] ?? "";
  // The highest state on any server counts, and never less than 0.
  const state = Math.max(0, ...rows.map((row) => row.state));
  return {
    id,
    name: findText("name"),
    description: findText("description"),
    version: findText("version"),
    is_prepackaged: Plugins.PREPACKAGED_PLUGINS.includes(id),
    active: state > 0,
    state,
    instances: rows.map(({ cluster_id, version, state }) => ({ cluster_id, version, state })),
  };
}

/** The server reports each plugin once for every server of the cluster. */
export function joinPluginStatuses(rows: readonly PluginStatusRow[]): PluginStatusRecord[] {
  return [...groupBy(rows, (row) => row.plugin_id)].map(([id, own]) => joinRows(id, own));
}
