import { useSelector } from "react-redux";
import { getTheme } from "@/selectors/preferences";
import type { ThemeRecord } from "@/state/types/preferences";

export const useTheme = (): ThemeRecord => useSelector(getTheme);
