import { AppEventEmitter } from "@/model/app_event_emitter";
import { UserTypes } from "@/state/action_types/users";
import { createLastingReducer } from "@/state/reducers/create_reducer";

/** Holds nothing; it only tells the app, once the dispatch is over, that the user has been signed out. */
export const navigationReducer = createLastingReducer<"">("", {
  [UserTypes.LOGOUT_SUCCESS]: (state) => {
    setTimeout(() => AppEventEmitter.emit("NAVIGATION_RESET"), 0);
    return state;
  },
});
