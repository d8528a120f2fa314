import { useEffect } from "react";

/** The colour that the system gives the bar of an installed app. */
export function StatusBarStyle({ color }: { color: string }) {
  useEffect(() => {
    document.querySelector('meta[name="theme-color"]')?.setAttribute("content", color);
  }, [color]);
  return null;
}

/** A page has no say in this. */
export const StatusBarVisibility = (_: { isHidden: boolean }) => null;
