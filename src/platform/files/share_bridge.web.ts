import { launchParameter } from "../device/launch_address.web";
import { request } from "../network/http";
import { upload } from "../network/upload";
import { cacheDirectory } from "./file_system.web";
import { removeFiles, writeFile } from "./stored_files.web";
import type { SharedFile, SharedItem, SharePayload } from "./types/share_bridge";

const SHARED_CACHE = "velmora-shared";
const SHARED_DIRECTORY = `${cacheDirectory}/Shared`;

async function takeItems(): Promise<SharedItem[]> {
  const cache = await caches.open(SHARED_CACHE);
  const items: SharedItem[] = [];
  for (const address of await cache.keys()) {
    const answer = await cache.match(address);
    const type = answer?.headers.get("content-type") ?? "";
    const name = decodeURIComponent(answer?.headers.get("x-file-name") ?? "");
    if (answer && !name) {
      items.push({ type: "text/plain", value: await answer.text() });
    }
    if (!answer || !name) {
      continue;
    }
    const path = `${SHARED_DIRECTORY}/${items.length}/${name}`;
    await writeFile(path, await answer.blob());
    // The bare type marks a text, not a file of text.
    items.push({ type: type === "text/plain" ? `${type}; charset=utf-8` : type, value: path });
  }
  return items;
}

async function sendFile({ url, token, channelId = "" }: SharePayload, file: SharedFile): Promise<string> {
  const { status, body } = await upload({
    url: `${url}/api/v4/files`,
    headers: { Authorization: `Bearer ${token}`, "X-Requested-With": "XMLHttpRequest" },
    parts: [
      { name: "channel_id", value: channelId },
      { name: "files", path: file.fullPath, fileName: file.filename, type: file.mimeType },
    ],
  }).result;
  if (status !== 200 && status !== 201) {
    throw new Error(`The server answered ${status}`);
  }
  return JSON.parse(body).file_infos[0].id;
}

async function send(payload: SharePayload): Promise<void> {
  const file_ids: string[] = [];
  for (const file of payload.files) {
    file_ids.push(await sendFile(payload, file));
  }
  const { currentUserId: user_id, channelId: channel_id, value: message } = payload;
  const answer = await request(`${payload.url}/api/v4/posts`, {
    method: "post",
    headers: { Authorization: `Bearer ${payload.token}`, "X-Requested-With": "XMLHttpRequest" },
    body: JSON.stringify({ user_id, channel_id, message, file_ids }),
  });
  if (!answer.ok) {
    throw new Error(`The server answered ${answer.status}`);
  }
}

export const shareBridge = {
  /** True when another app has opened this page to share something. */
  isOpened: launchParameter("share") !== undefined,

  data: takeItems,

  /** Sends the post, if one is given, and goes on to the app. Fails, and stays, when the post was not sent. */
  async close(payload: SharePayload | null): Promise<void> {
    if (payload) {
      await send(payload);
    }
    await caches.delete(SHARED_CACHE);
    await removeFiles(SHARED_DIRECTORY);
    location.replace("/");
  },
};
