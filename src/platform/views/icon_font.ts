import { useFonts } from "expo-font";

/** Whether the font can be drawn with yet. */
export const useIconFont = (name: string, file: number): boolean => useFonts({ [name]: file })[0];
