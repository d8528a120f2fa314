/*
 * Checks that the file infos of a post are requested only when the store holds no file ids for it.
 * The posts come from the test server, and loading them already brings the ids along.
 */
import { expect, test } from "vitest";
import * as actions from "@/actions/posts/files";
import { getPosts } from "@/actions/posts/received_posts";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();

test("the files of a post are asked for only while they are unknown", async () => {
  const { id } = session.getChannel("design");
  const { posts } = await session.run(getPosts(id));
  const post = Object.values(posts).find(({ file_ids }) => file_ids?.length) ?? expect.fail("no files");
  const request = { path: `/posts/${post.id}/files/info` };
  await session.store.dispatch(actions.loadFilesForPostIfNecessary(post.id));
  expect(await session.server.requests(request)).toHaveLength(0);
  // An empty list counts as unknown too, so this makes the next call ask the server once and
  // restore the ids.
  session.store.dispatch({ type: "RECEIVED_FILES_FOR_POST", postId: post.id, data: [] });
  await session.store.dispatch(actions.loadFilesForPostIfNecessary(post.id));
  expect(await session.server.requests(request)).toHaveLength(1);
  expect(session.entities.files.fileIdsByPostId[post.id]).toEqual(post.file_ids);
});
