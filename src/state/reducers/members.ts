import { combineReducers } from "redux";
import { appReducer } from "@/state/reducers/app";
import type { StateReducer } from "@/state/reducers/create_reducer";
import { deviceReducer } from "@/state/reducers/device";
import { entitiesReducer } from "@/state/reducers/entities";
import { errorsReducer } from "@/state/reducers/errors";
import { navigationReducer } from "@/state/reducers/navigation";
import { requestsReducer } from "@/state/reducers/requests";
import { viewsReducer } from "@/state/reducers/views";
import { websocketReducer } from "@/state/reducers/websocket";
import type { RootState } from "@/state/types/store";

/** Each member of the state by its own reducer. */
export const membersReducer: StateReducer<RootState> = combineReducers({
  entities: entitiesReducer,
  errors: errorsReducer,
  requests: requestsReducer,
  websocket: websocketReducer,
  app: appReducer,
  device: deviceReducer,
  navigation: navigationReducer,
  views: viewsReducer,
});
