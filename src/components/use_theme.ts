import { useSelector } from "react-redux";
import type { ThemeRecord } from "@/model/types/preferences";
import { getTheme } from "@/selectors/preferences";

export const useTheme = (): ThemeRecord => useSelector(getTheme);
