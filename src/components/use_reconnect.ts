import { useEffect, useEffectEvent, useRef } from "react";
import { useSelector } from "@/components/store_hooks";
import { getLiveConnection } from "@/selectors/general";

/** Loads again what an open screen shows when a new live connection stands: nobody has told of what happened before. */
export function useReconnect(reload: () => void): void {
  const connection = useSelector(getLiveConnection);
  const lastConnection = useRef(connection);
  const makeUp = useEffectEvent(reload);
  useEffect(() => {
    if (connection && connection !== lastConnection.current) {
      lastConnection.current = connection;
      makeUp();
    }
  }, [connection]);
}
