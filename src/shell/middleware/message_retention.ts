/*
 * Rewrites the payload of two records on their way to the reducers: the one that restores a saved
 * state and the one that cleans up the running state. A restore lays the saved state over the
 * initial one, then keeps the recent content if the same build saved it, or the bare essentials
 * otherwise. A cleanup takes the recent content of the current state. Both kinds of selection
 * start from keepEssentials, which keepRecent widens.
 */
import { shallowEqual } from "react-redux";
import type { WebsocketState } from "@/model/types/device";
import { getCurrentChannelId } from "@/selectors/common";
import type { AppMiddleware } from "@/shell/middleware/app_middleware";
import type { CrashReporter } from "@/shell/middleware/crash_reporter";
import { getRecentPosts, pick } from "@/shell/middleware/recent_posts";
import { layOver } from "@/shell/persistence/lay_over";
import { PERSIST_REHYDRATE } from "@/state/action_types/outbox";
import { ViewActionTypes } from "@/state/action_types/views";
import { isBatch } from "@/state/batch_actions";
import { initialState } from "@/state/initial_state";
import { getOwn } from "@/state/reducers/records";
import type { EntitiesState, RootState } from "@/state/types/store";

/** What a start brings back; all else begins anew. */
export interface KeptState {
  app: RootState["app"];
  entities: Partial<EntitiesState>;
  views: Partial<RootState["views"]>;
  websocket: Partial<WebsocketState>;
  errors?: RootState["errors"];
}

/** Old copies hold a single channel for each team instead of a list. */
function getRecentChannels({ views }: RootState): Record<string, string[]> {
  const { lastChannelForTeam } = views.team;
  // An empty record passes this test as well and is returned as it is.
  if (Object.values(lastChannelForTeam).every(Array.isArray)) {
    return lastChannelForTeam;
  }
  const teams = Object.entries(lastChannelForTeam);
  // Wrapping and then flattening one level handles both shapes: "c1" becomes ["c1"], while ["c1",
  // "c2"] stays the same list.
  return Object.fromEntries(teams.map(([teamId, channelIds]) => [teamId, [channelIds].flat()]));
}

/** What is still good after an update of the app: who is signed in, and where. */
function keepEssentials(saved: RootState): KeptState {
  const { entities, views, websocket } = saved;
  const { users, teams, channels } = entities;
  const initial = initialState.entities;
  const { lastTeamId } = views.team;
  const lastChannelForTeam = getRecentChannels(saved);
  // The first entry in the last team's list becomes the current channel, and its id then picks the
  // one channel and membership to keep.
  const currentChannelId = getOwn(lastChannelForTeam, lastTeamId)?.[0] ?? "";
  return {
    app: initialState.app,
    entities: {
      general: entities.general,
      preferences: entities.preferences,
      roles: entities.roles,
      teams: {
        ...initial.teams,
        currentTeamId: teams.currentTeamId,
        teams: teams.teams,
        myMembers: teams.myMembers,
      },
      users: {
        ...initial.users,
        currentUserId: users.currentUserId,
        profiles: pick(users.profiles, [users.currentUserId]),
      },
      channels: {
        ...initial.channels,
        currentChannelId,
        channels: pick(channels.channels, [currentChannelId]),
        myMembers: pick(channels.myMembers, [currentChannelId]),
      },
      search: { ...initial.search, recent: entities.search.recent },
    },
    views: {
      team: { lastTeamId, lastChannelForTeam },
      i18n: views.i18n,
      selectServer: views.selectServer,
      recentEmojis: views.recentEmojis,
    },
    websocket: {
      lastConnectAt: websocket.lastConnectAt,
      lastDisconnectAt: websocket.lastDisconnectAt,
      peopleKnownUntil: websocket.peopleKnownUntil,
    },
  };
}

/** What the same build of the app goes on with. */
export function keepRecent(saved: RootState, wholeChannelId = ""): KeptState {
  // Spread first below, so that the fuller channels, users and search replace their reduced
  // versions, while general, preferences, roles and teams stay as the essentials have them.
  const essentials = keepEssentials(saved);
  const { entities, views, errors } = saved;
  const { results, flagged, recent } = entities.search;
  const { submittedMenuActions } = views.post;
  return {
    ...essentials,
    entities: {
      ...essentials.entities,
      ...getRecentPosts(saved, wholeChannelId),
      channels: entities.channels,
      users: entities.users,
      emojis: entities.emojis,
      search: { ...initialState.entities.search, results, flagged, recent },
    },
    views: {
      ...essentials.views,
      announcement: views.announcement,
      channel: views.channel,
      clientUpgrade: views.clientUpgrade,
      post: { ...initialState.views.post, submittedMenuActions },
    },
    errors,
  };
}

/**
 * Compares the fields of app one level deep. It is given the payload as saved, before the initial
 * state is mixed in.
 */
function isFromThisBuild({ app }: Record<string, unknown>): boolean {
  return shallowEqual(app, initialState.app);
}

/** Decides what of a saved state comes back. */
export function createMessageRetention({ captureException }: CrashReporter): AppMiddleware {
  function restore(payload: Record<string, unknown>): object {
    // Without entities or views there is nothing to select from, so the payload passes unchanged.
    if (!payload.entities || !payload.views) {
      return payload;
    }
    const saved = layOver(initialState, payload, 3);
    if (!isFromThisBuild(payload)) {
      return keepEssentials(saved);
    }
    // A saved state that keepRecent can't process must not stop the start: the error is reported
    // and the payload goes on unreduced.
    try {
      return keepRecent(saved);
    } catch (error) {
      captureException(error);
      return payload;
    }
  }

  return ({ getState }) =>
    (next) =>
    (dispatched) => {
      // Batches aren't searched, so a restore or cleanup record takes effect here only when
      // dispatched by itself.
      if (typeof dispatched === "function" || isBatch(dispatched)) {
        return next(dispatched);
      }
      if (dispatched.type === PERSIST_REHYDRATE && dispatched.payload) {
        return next({ ...dispatched, payload: { ...restore(dispatched.payload) } });
      }
      if (dispatched.type === ViewActionTypes.DATA_CLEANUP) {
        // Read before the record reaches the reducers. The current channel, if among the recent
        // ones, is exempt from the limit of 60: of 200 ids in its newest block all 200 are
        // considered, for other channels the first 60.
        const state = getState();
        return next({ ...dispatched, payload: keepRecent(state, getCurrentChannelId(state)) });
      }
      return next(dispatched);
    };
}
