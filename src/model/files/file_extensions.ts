import mediaTypes from "@/model/files/media_types.json";

export const extensionsByType = new Map(
  Object.entries(mediaTypes).map(([type, extensions]) => [type, extensions.split(" ")]),
);

/** Where several types have an extension, the last one of the table counts. */
export const typeByExtension = new Map(
  [...extensionsByType].flatMap(([type, extensions]) => extensions.map((extension) => [extension, type])),
);
