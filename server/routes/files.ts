/*
 * Takes uploads into a channel and hands files back to people who may read that channel. An upload
 * passes every check before the first file is stored, so a refusal leaves nothing behind.
 * Downloads, thumbnails and previews all go through the same lookup, which ties a file to the
 * channel it was uploaded to.
 */
import { ApiError, badRequest, notFound } from "../api_error";
import type { ChatServer } from "../chat_server";
import { sendFile } from "../file_reply";
import type { FormFile } from "../multipart";
import { readableChannel, requireMember, requireOpen } from "../permissions";
import { addFile } from "../records";
import { type ApiRequest, Reply } from "../request";
import { routes } from "../router";
import { readablePost } from "./posts";

const MAX_FILES = 10;

/**
 * The result of readableChannel is not used; it is called so that it can refuse before the file is
 * returned.
 */
function readableFile({ server: { store }, userId, params }: ApiRequest<{ file: string }>) {
  const file = store.file(params.file);
  readableChannel(store, userId, file.channelId);
  return file;
}

/** Pictures are kept in one size, which serves as the small ones, too. */
function sendPicture(request: ApiRequest<{ file: string }>): Reply {
  const file = readableFile(request);
  if (!file.info.has_preview_image) {
    throw notFound("preview");
  }
  return sendFile(file, request.headers);
}

function checkUpload({ store, config }: ChatServer, userId: string, channelId: string, files: FormFile[]) {
  if (config.EnableFileAttachments !== "true") {
    const message = "File attachments have been disabled on this server.";
    throw new ApiError(501, "api.file.attachments.disabled.app_error", message);
  }
  requireMember(store, userId, channelId);
  requireOpen(store.channel(channelId));
  // Both ends are inclusive: 1 and 10 files pass, 0 and 11 are refused.
  if (files.length === 0 || files.length > MAX_FILES) {
    throw badRequest(`Between 1 and ${MAX_FILES} files are expected.`);
  }
  // Settings are text, hence the conversion. A file of exactly the limit passes, and a single
  // larger one refuses the whole upload.
  const tooLarge = files.find(({ content }) => content.length > Number(config.MaxFileSize));
  if (tooLarge) {
    const message = `"${tooLarge.name}" is larger than the server accepts.`;
    throw new ApiError(413, "api.file.upload_file.too_large.app_error", message);
  }
}

export const fileRoutes = routes({
  "POST /files": ({ server, userId, body }) => {
    const form = body.form();
    const [channelId = ""] = form.values("channel_id");
    const files = form.files("files");
    checkUpload(server, userId, channelId, files);
    // The infos keep the order of the uploaded files, and the client's own ids go back as they
    // were sent.
    const infos = files.map((file) => addFile(server.store, file, { userId, channelId }, Date.now()));
    return new Reply({ file_infos: infos, client_ids: form.values("client_ids") }, {}, 201);
  },
  "GET /posts/:post/files/info": ({ server, userId, params }) => {
    return readablePost(server.store, userId, params.post).metadata.files;
  },
  "GET /files/:file": (request) => sendFile(readableFile(request), request.headers),
  "GET /files/:file/thumbnail": sendPicture,
  "GET /files/:file/preview": sendPicture,
});
