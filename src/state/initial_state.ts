import { membersReducer } from "@/state/reducers/members";
import type { RootState } from "@/state/types/store";

const start = membersReducer(undefined, { type: "do_nothing" });

/** What the app knows when it is new, and again after a logout. */
export const initialState: RootState = { ...start, views: { ...start.views, i18n: { locale: "" } } };
