/** Page Up, Page Down, Home and End work on what can have the focus. */
export const scrollAreaProps = (label: string) => ({
  role: "log" as const,
  "aria-live": "off" as const,
  "aria-label": label,
  tabIndex: 0,
});
