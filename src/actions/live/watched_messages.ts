type Watcher = (channelId: string) => boolean;

const watchers = new Set<Watcher>();

/** The watcher tells whether the user has the newest messages of a channel before their eyes. Returns how to end it. */
export function watchMessages(watcher: Watcher): () => void {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
}

export const isWatched = (channelId: string): boolean => [...watchers].some((watcher) => watcher(channelId));
