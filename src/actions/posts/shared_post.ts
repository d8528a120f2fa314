import { type AsyncOperation, callServer } from "@/actions/conventions";
import { uploadFile } from "@/client/transfers";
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

/**
 * Posts what another app has shared. What has arrived is not sent again when the user tries once more, also to another
 * channel: the server files each upload under the channel that it was for.
 */
export function createSharedPostSender(): (post: SharedPost) => AsyncOperation<PostRecord> {
  const uploaded = new Map<string, string>();
  const attempt = Date.now();

  const upload = async (channelId: string, { fullPath, filename, extension }: SharedFile) => {
    const key = `${channelId} ${fullPath}`;
    const held = uploaded.get(key);
    if (held) {
      return held;
    }
    const file = { clientId: generateId(), localPath: fullPath, name: filename, extension, loading: true };
    const { id } = await uploadFile(channelId, file);
    uploaded.set(key, id);
    return id;
  };

  return ({ channelId, message, files }) =>
    callServer({
      call: async (_dispatch, getState) => {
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
          // By which the server knows a post whose answer was lost.
          pending_post_id: `${user_id}:${attempt}`,
        });
      },
    });
}
