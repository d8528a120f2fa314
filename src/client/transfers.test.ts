import { expect, test, vi } from "vitest";

import { downloadFile, uploadFile, uploadProfilePicture } from "@/client/transfers";
import type { DownloadRequest } from "@/platform/network/types/transfer";

const PAGE = "<h1>Sign in to the network</h1>";

const answer = vi.hoisted(() => ({ status: 200, body: "", headers: {} as Record<string, string> }));

vi.mock("@/platform/files/file_system", () => ({ makeDirectory: async () => {}, cacheDirectory: "/cache" }));

vi.mock("@/platform/network/transfer", () => ({
  upload: () => ({ result: Promise.resolve(answer) }),
  download: ({ toPath }: DownloadRequest) => ({
    result: (async () => typeof toPath === "function" && toPath(new Headers(answer.headers)))(),
  }),
}));

const file = { clientId: "c", localPath: "/cache/a.txt", name: "a.txt", extension: "txt", loading: true };
const picture = { uri: "/cache/a.png", fileName: "a.png", fileSize: 1, type: "image/png" };
const download = () => downloadFile("f", "/cache/Documents", "/cache/Documents/a.html");

test.each<[string, () => Promise<unknown>]>([
  ["a file", () => uploadFile("harbour", file)],
  ["a profile picture", () => uploadProfilePicture("mara", picture)],
  ["a document", download],
])("a proxy's page is no answer to %s", async (_name, run) => {
  Object.assign(answer, { body: PAGE, headers: { "content-type": "text/html" } });
  await expect(run()).rejects.toMatchObject({ message: "Received invalid response from the server." });
});

test("a page that somebody has attached is downloaded", async () => {
  answer.headers = { "content-type": "text/html", "content-disposition": "attachment;filename=a.html" };
  await expect(download()).resolves.toBeUndefined();
});
