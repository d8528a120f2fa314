import { type AsyncOperation, callServer } from "@/actions/conventions";
import { uploadFile, uploads } from "@/client/transfers";
import { Vadivi4 } from "@/client/vadivi4";
import type { SharedFile } from "@/model/files/shared_files";
import type { PostRecord } from "@/model/types/posts";
import { getCurrentUserId } from "@/selectors/common";
import { generateId } from "@/utils/generate_id";

interface SharedPost {
  channelId: string;
  message: string;
  files: readonly SharedFile[];
}

interface SharedPostSender {
  send(post: SharedPost): AsyncOperation<PostRecord>;
  /** Ends what is under way. A post that the server has already been asked for may still appear. */
  giveUp(): void;
}

/**
 * Posts what another app has shared. What has arrived is not sent again when the user tries once more, also to another
 * channel: the server files each upload under the channel that it was for.
 */
export function createSharedPostSender(): SharedPostSender {
  const uploaded = new Map<string, string>();
  /** By channel and text, when each was first tried: so the server knows a post whose answer was lost. */
  const firstTries = new Map<string, number>();
  let uploading = "";

  const upload = async (channelId: string, { fullPath, filename, extension }: SharedFile) => {
    const key = `${channelId} ${fullPath}`;
    const held = uploaded.get(key);
    if (held) {
      return held;
    }
    uploading = generateId();
    const file = { clientId: uploading, localPath: fullPath, name: filename, extension, loading: true };
    const { id } = await uploadFile(channelId, file);
    uploaded.set(key, id);
    return id;
  };

  return {
    send: ({ channelId, message, files }) =>
      callServer({
        call: async (_dispatch, getState) => {
          const written = `${channelId} ${message}`;
          const firstTry = firstTries.get(written) ?? Date.now();
          firstTries.set(written, firstTry);
          const file_ids: string[] = [];
          for (const file of files) {
            file_ids.push(await upload(channelId, file));
          }
          const user_id = getCurrentUserId(getState());
          return Vadivi4.createPost({
            channel_id: channelId,
            message,
            file_ids,
            user_id,
            pending_post_id: `${user_id}:${firstTry}`,
          });
        },
      }),
    giveUp: () => uploads.cancel(uploading),
  };
}
