import { badRequest, forbidden } from "../api_error";
import { readableChannel } from "../permissions";
import { addFile } from "../records";
import { type ApiRequest, Reply } from "../request";
import { routes } from "../router";
import { readablePost } from "./posts";

const MAX_FILES = 10;

function sendFile({ server: { store }, userId, params, headers }: ApiRequest<{ file: string }>): Reply {
  const { info, channelId, content } = store.file(params.file);
  readableChannel(store, userId, channelId);
  const replyHeaders = {
    "Content-Type": info.mime_type,
    // Some clients read the name only from this exact form.
    "Content-Disposition": `inline;filename="${encodeURIComponent(info.name)}"; filename*=UTF-8''${encodeURIComponent(info.name)}`,
    "Cache-Control": "private, max-age=86400",
    "X-Content-Type-Options": "nosniff",
    // Pages that somebody uploaded must not run in the name of those who open them.
    "Content-Security-Policy":
      info.extension === "pdf" ? "default-src 'self'" : "sandbox; default-src 'none'",
    "Accept-Ranges": "bytes",
  };
  const [, from = "", to = ""] = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? "") ?? [];
  if (!from || Number(from) >= content.length) {
    return new Reply(content, replyHeaders);
  }
  const end = Math.min(to ? Number(to) : content.length - 1, content.length - 1);
  const range = `bytes ${from}-${end}/${content.length}`;
  return new Reply(content.subarray(Number(from), end + 1), { ...replyHeaders, "Content-Range": range }, 206);
}

export const fileRoutes = routes({
  "POST /files": ({ server: { store }, userId, body }) => {
    const form = body.form();
    const [channelId = ""] = form.values("channel_id");
    if (!store.channelMembers.get(channelId, userId)) {
      throw forbidden("You are not a member of this channel.");
    }
    const files = form.files("files");
    if (files.length === 0 || files.length > MAX_FILES) {
      throw badRequest(`Between 1 and ${MAX_FILES} files are expected.`);
    }
    const infos = files.map((file) => addFile(store, file, { userId, channelId }, Date.now()));
    return new Reply({ file_infos: infos, client_ids: form.values("client_ids") }, {}, 201);
  },
  "GET /posts/:post/files/info": ({ server, userId, params }) => {
    return readablePost(server.store, userId, params.post).metadata.files;
  },
  "GET /files/:file": sendFile,
  "GET /files/:file/thumbnail": sendFile,
  "GET /files/:file/preview": sendFile,
});
