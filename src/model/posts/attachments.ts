import { pickTexts, readOptions, toRecords } from "@/model/integrations/sent_records";
import type { AttachmentFieldRecord, MessageAttachmentRecord, PostRecord } from "@/model/types/posts";

const TEXTS = [
  "pretext",
  "color",
  "author_name",
  "author_link",
  "author_icon",
  "title",
  "title_link",
  "thumb_url",
  "text",
  "image_url",
] as const;
const ACTION_TEXTS = ["id", "name", "type", "data_source", "default_option", "cookie"] as const;

/** Attachments, fields and actions. More of them in one post are meant to make the app freeze. */
const MOST_PIECES = 300;

/** What an integration has hung on a post. Anybody can write such props, and no server looks at what is in them. */
export function readAttachments({ props }: Pick<PostRecord, "props">): MessageAttachmentRecord[] {
  let left = MOST_PIECES;
  const take = (value: unknown) => {
    const records = toRecords(value).slice(0, left);
    left -= records.length;
    return records;
  };
  return take(props?.attachments).map((attachment) => ({
    ...pickTexts(attachment, TEXTS),
    fields: take(attachment.fields).map((field) => ({
      ...pickTexts(field, ["title", "value"]),
      short: field.short === true,
    })),
    actions: take(attachment.actions).map((action) => ({
      ...pickTexts(action, ACTION_TEXTS),
      options: readOptions(action.options),
    })),
  }));
}

/** Two short fields share a row; a longer one has its own. */
export function toFieldRows(fields: readonly AttachmentFieldRecord[]): AttachmentFieldRecord[][] {
  const rows: AttachmentFieldRecord[][] = [];
  for (const field of fields) {
    const row = rows.at(-1);
    if (row?.length === 1 && row[0]?.short && field.short) {
      row.push(field);
    } else {
      rows.push([field]);
    }
  }
  return rows;
}
