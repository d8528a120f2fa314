import { getDownloadHeaders, getSiteUrl, setSiteUrl } from "@/client/download_headers";
import { Vadivi4 } from "@/client/vadivi4";
import { DeviceTypes } from "@/model/constants/device";
import { getExtensionFromContentDisposition, getExtensionFromMime } from "@/model/files/file_utils";
import { displayUri, makeDirectory, readText, remove, stat, writeText } from "@/platform/files/file_system";
import { download } from "@/platform/network/transfer";

type Listener = (uri: string) => void;

interface Search {
  listeners: Listener[];
  result: Promise<string | undefined>;
}

const { IMAGES_PATH } = DeviceTypes;

const searches = new Map<string, Search>();

function hashOf(text: string): number {
  let hash = 0;
  for (let index = 0; index < text.length; index++) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return Math.abs(hash);
}

/** Notes from which address a picture came, since two can share a hash, and the name of its file. */
const notePath = (uri: string) => `${IMAGES_PATH}/address-${hashOf(uri)}`;

async function findNoted(uri: string): Promise<{ address?: string; path?: string }> {
  const [address, name] = (await readText(notePath(uri)))?.split("\n") ?? [];
  return { address, path: name && `${IMAGES_PATH}/${name}` };
}

async function getCacheFile(fileName: string, uri: string): Promise<{ exists: boolean; path: string }> {
  const noted = await findNoted(uri);
  if (noted.address === uri && noted.path && (await stat(noted.path))) {
    return { exists: true, path: noted.path };
  }
  const address = uri.replace(/\?.*/s, "");
  const name = fileName || address.slice(address.lastIndexOf("/") + 1);
  return { exists: false, path: `${IMAGES_PATH}/${hashOf(uri)}${/\.\w+$/.exec(name)?.[0] ?? ".png"}` };
}

/** Servers and proxies answer with a page where they have no picture. */
const TEXT = /^(text\/|application\/(json|javascript|xml)\b)/i;

function getExtension(headers: Headers): string {
  const type = headers.get("content-type") ?? "";
  if (TEXT.test(type)) {
    throw new Error("The server sent no picture");
  }
  return (
    getExtensionFromContentDisposition(headers.get("content-disposition")) ||
    getExtensionFromMime(type) ||
    "png"
  );
}

/** The note comes last, so that it never speaks of another picture. */
async function downloadTo(path: string, uri: string, session: AbortSignal): Promise<string> {
  const older = await findNoted(uri);
  if (older.path) {
    await remove(notePath(uri));
    await remove(older.path);
  }
  await makeDirectory(IMAGES_PATH);
  const stem = path.slice(0, path.lastIndexOf("."));
  const { path: place } = await download({
    url: uri,
    toPath: (headers) => `${stem}.${getExtension(headers)}`,
    headers: getDownloadHeaders(uri),
  }).result;
  await writeText(notePath(uri), `${uri}\n${place.slice(place.lastIndexOf("/") + 1)}`);
  // The folder may have been emptied for good since the answer came.
  if (session.aborted) {
    await Promise.all([remove(place), remove(notePath(uri))]);
    throw new Error("The session has ended");
  }
  return place;
}

async function search(fileName: string, uri: string): Promise<string | undefined> {
  if (uri.startsWith("/")) {
    return displayUri(uri);
  }
  if (!uri.startsWith("http")) {
    return uri;
  }
  const session = Vadivi4.sessionSignal;
  const { exists, path } = await getCacheFile(fileName, uri);
  return displayUri(exists ? path : await downloadTo(path, uri, session));
}

/** Downloads each picture once, for every screen that shows it. */
export const ImageDownloadCache = {
  /**
   * Calls back once with a local address, or with the given one when the picture cannot be downloaded: an
   * image view may still load it. Resolves to the local address, if there is one. A path stands for a file of this
   * device.
   */
  cache(fileName: string, uri: string, listener?: Listener): Promise<string | undefined> {
    const running = searches.get(uri);
    if (running) {
      if (listener) {
        running.listeners.push(listener);
      }
      return running.result;
    }
    const listeners = listener ? [listener] : [];
    const result = search(fileName, uri)
      .catch(() => undefined)
      .then((found) => {
        searches.delete(uri);
        for (const tell of listeners) {
          tell(found ?? uri);
        }
        return found;
      });
    searches.set(uri, { listeners, result });
    return result;
  },

  getCacheFile,
  isDownloading: (uri: string): boolean => searches.has(uri),
  setSiteUrl,
  getSiteUrl,
};
