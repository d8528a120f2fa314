/*
 * Reads what the other app has handed over and sorts it into texts and files. The hook starts
 * reading once on mount, and returns undefined until the result is there.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { describeSharedFile, type SharedFile } from "@/model/files/shared_files";
import { stat } from "@/platform/files/file_system";
import { shareBridge } from "@/platform/files/share_bridge";

export interface SharedItems {
  text: string;
  files: readonly SharedFile[];
  /** In bytes. */
  totalSize: number;
  /** Some file could not be read. */
  hasFailed: boolean;
}

async function readItems(): Promise<SharedItems> {
  const texts: string[] = [];
  const files: SharedFile[] = [];
  let totalSize = 0;
  let hasFailed = false;
  for (const item of await shareBridge.data()) {
    if ("text" in item) {
      texts.push(item.text);
      continue;
    }
    // A failed stat becomes undefined, so one unreadable file sets hasFailed but doesn't stop the
    // others from being read.
    const entry = await stat(item.path).catch(() => undefined);
    if (entry) {
      files.push(describeSharedFile(item.path, item.type, entry.size));
      totalSize += entry.size;
    } else {
      hasFailed = true;
    }
  }
  // Several texts become lines of one message: "a" and "b" give "a\nb".
  return { text: texts.join("\n"), files, totalSize, hasFailed };
}

/** What the other app has shared, once it is read. */
export function useSharedItems(onRead: (items: SharedItems) => void): SharedItems | undefined {
  const [items, setItems] = useState<SharedItems>();
  const receive = useEffectEvent((read: SharedItems) => {
    // The caller gets the items first, so its text is set along with them.
    onRead(read);
    setItems(read);
  });
  useEffect(() => {
    // A failure of the bridge itself also yields items, so the caller isn't left loading.
    readItems().then(receive, () => receive({ text: "", files: [], totalSize: 0, hasFailed: true }));
  }, []);
  return items;
}
