import { createContext, useContext } from "react";
import { useSelector } from "@/components/store_hooks";
import type { ThemeRecord } from "@/model/types/preferences";
import { getTheme } from "@/selectors/preferences";

/** For what has colours of its own, whatever the user has chosen. */
export const ThemeContext = createContext<ThemeRecord | undefined>(undefined);

export function useTheme(): ThemeRecord {
  const chosen = useSelector(getTheme);
  return useContext(ThemeContext) ?? chosen;
}
