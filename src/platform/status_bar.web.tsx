/** The colour that the system gives the bar of an installed app. */
export function StatusBarStyle({ color }: { color: string }) {
  return <meta name="theme-color" content={color} />;
}
