import { imageSize } from "image-size";
import { badRequest } from "./api_error";
import type { Form } from "./multipart";
import { Reply } from "./request";

export interface Picture {
  type: string;
  width: number;
  height: number;
  content: Buffer;
}

const TYPES = new Map([
  ["png", "image/png"],
  ["jpg", "image/jpeg"],
  ["gif", "image/gif"],
  ["webp", "image/webp"],
  ["bmp", "image/bmp"],
]);

/** From this orientation on, a camera noted that the picture lies on its side. */
const FIRST_TURNED_ORIENTATION = 5;

/** Tells by the content, not by the name, whether a file is a picture that every client can show. */
export function parsePicture(content: Buffer): Picture | undefined {
  try {
    const { type = "", width, height, orientation = 1 } = imageSize(content);
    const mimeType = TYPES.get(type);
    const [across, down] = orientation >= FIRST_TURNED_ORIENTATION ? [height, width] : [width, height];
    return mimeType ? { type: mimeType, width: across, height: down, content } : undefined;
  } catch {
    return undefined;
  }
}

export function readPicture(form: Form, field: string): Picture {
  const [file] = form.files(field);
  const picture = file && parsePicture(file.content);
  if (!picture) {
    throw badRequest("The file is not a picture.");
  }
  return picture;
}

/** Addresses of pictures carry the time of their last change, so a client may keep what it has. */
export function pictureReply({ type, content }: Picture): Reply {
  return new Reply(content, { "Content-Type": type, "Cache-Control": "private, max-age=86400" });
}
