/*
 * Keeps the installed plugins and, apart from them, their running state on the servers. Both are
 * keyed by plugin id, and REMOVED_PLUGIN takes the plugin out of both. Switching a plugin shows
 * first in its status, on the request, and in the plugin itself only once it is done.
 */
import { Plugins } from "@/model/constants/plugins";
import type { AdminState } from "@/model/types/admin";
import { AdminTypes } from "@/state/action_types/admin";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { joinPluginStatuses } from "@/state/reducers/entities/admin/plugin_statuses";
import { updateEntry, withItems, withOnlyItems, withoutKey } from "@/state/reducers/records";

type PluginsById = AdminState["plugins"];
type Statuses = AdminState["pluginStatuses"];

const getId = ({ id }: { id: string }) => id;

/**
 * Returns the same plugin when nothing changes; one without an `active` field counts as inactive.
 */
const activate = (state: PluginsById, pluginId: string, active: boolean) =>
  updateEntry(state, pluginId, (plugin) =>
    Boolean(plugin.active) === active ? plugin : { ...plugin, active },
  );

export const plugins = createReducer<PluginsById>(NOTHING, {
  // The two lists become one, with `active` written onto copies, so the list a plugin came in
  // isn't lost.
  [AdminTypes.RECEIVED_PLUGINS]: (state, { data: { active, inactive } }) =>
    withItems(
      state,
      [
        ...active.map((plugin) => ({ ...plugin, active: true })),
        ...inactive.map((plugin) => ({ ...plugin, active: false })),
      ],
      getId,
    ),
  [AdminTypes.REMOVED_PLUGIN]: (state, { data }) => withoutKey(state, data),
  [AdminTypes.ENABLED_PLUGIN]: (state, { data }) => activate(state, data, true),
  [AdminTypes.DISABLED_PLUGIN]: (state, { data }) => activate(state, data, false),
});

const setState = (statuses: Statuses, pluginId: string, state: number) =>
  updateEntry(statuses, pluginId, (status) => ({ ...status, state }));

export const pluginStatuses = createReducer<Statuses>(NOTHING, {
  // A record without data counts as an empty report.
  [AdminTypes.RECEIVED_PLUGIN_STATUSES]: (state, { data = [] }) =>
    withOnlyItems(state, joinPluginStatuses(data), getId),
  // Changes `state` alone; `active` and the instances stay as last reported until the next
  // RECEIVED_PLUGIN_STATUSES.
  [AdminTypes.ENABLE_PLUGIN_REQUEST]: (state, { data }) => setState(state, data, Plugins.STATE_STARTING),
  [AdminTypes.DISABLE_PLUGIN_REQUEST]: (state, { data }) => setState(state, data, Plugins.STATE_STOPPING),
  [AdminTypes.REMOVED_PLUGIN]: (state, { data }) => withoutKey(state, data),
});
