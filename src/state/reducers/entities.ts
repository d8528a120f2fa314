/*
 * Joins the reducers of the separate subjects into the one that keeps the entities part of the
 * state. A record is handed to every slice, and each slice sees only its own part of the state, so
 * several may answer the same record without knowing of each other. When no slice returns a new
 * value, combineReducers gives back the same object, which is how an unchanged slice keeps the
 * whole unchanged.
 */
import { combineReducers } from "redux";
import { adminReducer } from "@/state/reducers/entities/admin";
import { alertsReducer } from "@/state/reducers/entities/alerts";
import { appReducer } from "@/state/reducers/entities/app";
import { appsReducer } from "@/state/reducers/entities/apps";
import { botsReducer } from "@/state/reducers/entities/bots";
import { channelsReducer } from "@/state/reducers/entities/channels";
import { chataccessrulesReducer } from "@/state/reducers/entities/chataccessrules";
import { contactSettingsReducer } from "@/state/reducers/entities/contact_settings";
import { contactsReducer } from "@/state/reducers/entities/contacts";
import { emojisReducer } from "@/state/reducers/entities/emojis";
import { filesReducer } from "@/state/reducers/entities/files";
import { generalReducer } from "@/state/reducers/entities/general";
import { gifsReducer } from "@/state/reducers/entities/gifs";
import { groupsReducer } from "@/state/reducers/entities/groups";
import { integrationsReducer } from "@/state/reducers/entities/integrations";
import { jobsReducer } from "@/state/reducers/entities/jobs";
import { meetingsReducer } from "@/state/reducers/entities/meetings";
import { postsReducer } from "@/state/reducers/entities/posts";
import { preferencesReducer } from "@/state/reducers/entities/preferences";
import { rolesReducer } from "@/state/reducers/entities/roles";
import { schemesReducer } from "@/state/reducers/entities/schemes";
import { searchReducer } from "@/state/reducers/entities/search";
import { teamsReducer } from "@/state/reducers/entities/teams";
import { typingReducer } from "@/state/reducers/entities/typing";
import { usersReducer } from "@/state/reducers/entities/users";

/**
 * The keys are the names under which the slices lie in the state, so renaming one moves its data;
 * `app` and `apps` are two different slices. Their order doesn't affect the result, as none can
 * read another's new value. A slice that needs a context can't be listed directly, because
 * combineReducers passes on only state and action.
 */
export const entitiesReducer = combineReducers({
  general: generalReducer,
  users: usersReducer,
  teams: teamsReducer,
  channels: channelsReducer,
  posts: postsReducer,
  files: filesReducer,
  preferences: preferencesReducer,
  search: searchReducer,
  typing: typingReducer,
  emojis: emojisReducer,
  gifs: gifsReducer,
  roles: rolesReducer,
  schemes: schemesReducer,
  groups: groupsReducer,
  bots: botsReducer,
  apps: appsReducer,
  app: appReducer,
  contactSettings: contactSettingsReducer,
  contacts: contactsReducer,
  chataccessrules: chataccessrulesReducer,
  meetings: meetingsReducer,
  integrations: integrationsReducer,
  admin: adminReducer,
  alerts: alertsReducer,
  jobs: jobsReducer,
});
