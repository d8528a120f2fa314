import { useEffect } from "react";
import { showPresence } from "@/actions/people/presence";
import { useDispatch } from "@/components/store_hooks";

/** For whatever shows somebody's presence: it is kept fresh as long as it can be seen. */
export function useShownPresence(userId: string | undefined): void {
  const dispatch = useDispatch();
  useEffect(() => (userId ? dispatch(showPresence(userId)) : undefined), [userId, dispatch]);
}
