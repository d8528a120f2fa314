import { fetchScript } from "@/utils/fetch_script";

interface MediaTypes {
  extensionsByType: ReadonlyMap<string, readonly string[]>;
  /** Where several types have an extension, the last one of the table counts. */
  typeByExtension: ReadonlyMap<string, string>;
}

function readTable(table: Readonly<Record<string, string>>): MediaTypes {
  const extensionsByType = new Map(
    Object.entries(table).map(([type, extensions]) => [type, extensions.split(" ")]),
  );
  const typeByExtension = new Map(
    [...extensionsByType].flatMap(([type, extensions]) => extensions.map((extension) => [extension, type])),
  );
  return { extensionsByType, typeByExtension };
}

let mediaTypes: MediaTypes | undefined;

/** The table is a script of its own, since only files ask for it. */
export async function loadMediaTypes(): Promise<void> {
  mediaTypes ??= readTable((await fetchScript(() => import("@/model/files/media_types.json"))).default);
}

export const findType = (extension: string): string | undefined => mediaTypes?.typeByExtension.get(extension);

export const findExtension = (type: string): string | undefined =>
  mediaTypes?.extensionsByType.get(type)?.[0];
