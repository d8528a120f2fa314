import { expect, test } from "vitest";
import * as actions from "@/actions/posts/files";
import { getPosts } from "@/actions/posts/received_posts";
import { ViewActionTypes } from "@/state/action_types/views";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();

const makeForm = (channelId: string) => {
  const form = new FormData();
  form.append("files", new Blob(["low tide at six"]), "tides.txt");
  form.append("channel_id", channelId);
  form.append("client_ids", "b");
  return form;
};

test.each([
  ["reached the server", 0, { id: expect.any(String) }],
  ["failed", 500, { failed: true }],
])("a draft knows which of its files have %s", async (_what, status, expected) => {
  const { id: channelId } = session.getChannel("general");
  const clientIds = ["a", "b"].map((clientId) => ({
    clientId,
    localPath: "",
    name: `${clientId}.txt`,
    extension: "txt",
    loading: true,
  }));
  session.store.dispatch({
    type: ViewActionTypes.SET_TEMP_UPLOAD_FILES_FOR_POST_DRAFT,
    channelId,
    clientIds,
  });
  if (status) {
    await session.server.failNext({ path: "/files" }, { status });
  }
  await session.store.dispatch(actions.uploadFile(channelId, "", ["b"], makeForm(channelId)));
  const { files } = session.store.getState().views.channel.drafts[channelId] ?? {};
  expect(files).toMatchObject([{ loading: true }, { loading: false, ...expected }]);
});

test("the files of a post are asked for only while they are unknown", async () => {
  const { id } = session.getChannel("design");
  const { posts } = await session.run(getPosts(id));
  const post = Object.values(posts).find(({ file_ids }) => file_ids?.length) ?? expect.fail("no files");
  const request = { path: `/posts/${post.id}/files/info` };
  await session.store.dispatch(actions.loadFilesForPostIfNecessary(post.id));
  expect(await session.server.requests(request)).toHaveLength(0);
  session.store.dispatch({ type: "RECEIVED_FILES_FOR_POST", postId: post.id, data: [] });
  await session.store.dispatch(actions.loadFilesForPostIfNecessary(post.id));
  expect(await session.server.requests(request)).toHaveLength(1);
  expect(session.entities.files.fileIdsByPostId[post.id]).toEqual(post.file_ids);
});
