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
  const items = await shareBridge.data();
  const isText = ({ type }: { type: string }) => type === "text/plain";
  const files: SharedFile[] = [];
  let totalSize = 0;
  let hasFailed = false;
  for (const { type, value: path } of items.filter((item) => !isText(item))) {
    const entry = await stat(path).catch(() => undefined);
    if (entry) {
      files.push(describeSharedFile(path, type, entry.size));
      totalSize += entry.size;
    } else {
      hasFailed = true;
    }
  }
  const text = items
    .filter(isText)
    .map(({ value }) => value)
    .join("\n");
  return { text, files, totalSize, hasFailed };
}

/** What the other app has shared, once it is read. */
export function useSharedItems(onRead: (items: SharedItems) => void): SharedItems | undefined {
  const [items, setItems] = useState<SharedItems>();
  const receive = useEffectEvent((read: SharedItems) => {
    onRead(read);
    setItems(read);
  });
  useEffect(() => {
    readItems().then(receive, () => receive({ text: "", files: [], totalSize: 0, hasFailed: true }));
  }, []);
  return items;
}
