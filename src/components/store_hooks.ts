import * as redux from "react-redux";
import type { Store } from "redux";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** The library's hooks, which know here what the store holds and takes. */
export const useDispatch = redux.useDispatch.withTypes<Dispatch>();
export const useSelector = redux.useSelector.withTypes<StoreState>();
export const useStore = redux.useStore.withTypes<Store<StoreState>>();
