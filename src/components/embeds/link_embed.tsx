import { type ReactNode, useEffect } from "react";
import { View } from "react-native";
import { getRedirectLocation } from "@/actions/session/server";
import { useWidthBeside } from "@/components/drawer_layout/tablet_width";
import { LinkPreview } from "@/components/embeds/link_preview";
import { MessageAttachmentList } from "@/components/embeds/message_attachment_list";
import { VideoEmbed } from "@/components/embeds/video_embed";
import { PostImage, usePictureRoom } from "@/components/files/post_image";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { toPictureName } from "@/model/files/file_utils";
import { findImageMetadata } from "@/model/files/image_size";
import { extractFirstLink, isImageLink, isYoutubeLink } from "@/model/links/url_utils";
import { readAttachments } from "@/model/posts/attachments";
import type { PostRecord } from "@/model/types/posts";
import { getExpandedLink, getOpenGraphMetadataForUrl } from "@/selectors/posts";
import { showsLinkPreviews } from "@/selectors/preferences";

/** The author's picture and the edges of the window. */
const MARGIN = 66;

interface LinkEmbedProps {
  post: PostRecord;
  isReplyPost: boolean;
}

/** What hangs below the text of a post: a video, a picture or a page that it links to, or what an integration added. */
export function LinkEmbed({ post, isReplyPost }: LinkEmbedProps) {
  const link = extractFirstLink(post.message);
  const attachments = readAttachments(post);
  const list = attachments.length > 0 && <MessageAttachmentList post={post} attachments={attachments} />;
  return link === "" ? (
    list
  ) : (
    <LinkedEmbed link={link} post={post} isReplyPost={isReplyPost} attachments={list} />
  );
}

interface LinkedEmbedProps extends LinkEmbedProps {
  link: string;
  /** Take the place of a preview, but not that of a video or a picture. */
  attachments: ReactNode;
}

function LinkedEmbed({ link, post, isReplyPost, attachments }: LinkedEmbedProps) {
  const { metadata, props } = post;
  const target = useTarget(link, findImageMetadata(metadata?.images, link) !== undefined);
  const stored = useSelector((state) => getOpenGraphMetadataForUrl(state, link));
  const openGraphData =
    stored ??
    metadata?.embeds?.find(({ type, url, data }) => type === "opengraph" && url === link && data)?.data;
  const allowsPreviews = useSelector(showsLinkPreviews) && props?.remove_link_preview !== "true";
  const room = usePictureRoom(MARGIN + useWidthBeside(), isReplyPost);

  if (isYoutubeLink(target)) {
    return <VideoEmbed key={target} videoUrl={target} />;
  }
  // A server that describes posts has described this link, too, if there is anything to say.
  const mayHavePreview = openGraphData !== undefined || metadata === undefined;
  const rest =
    attachments ||
    (allowsPreviews && mayHavePreview && (
      <LinkPreview
        link={link}
        openGraphData={openGraphData}
        imagesMetadata={metadata?.images}
        isReplyPost={isReplyPost}
      />
    ));
  const picture = findImageMetadata(metadata?.images, target) ?? findImageMetadata(metadata?.images, link);
  if (openGraphData || !(picture || isImageLink(target))) {
    return rest;
  }
  return (
    <View style={{ marginVertical: 5 }}>
      <PostImage
        key={target}
        uri={target}
        metadata={picture}
        room={room}
        caption={toPictureName(target)}
        isExpected
        substitute={rest}
      />
    </View>
  );
}

/** Where a link leads in the end. Of a picture or a video that is known. */
function useTarget(link: string, isPicture: boolean): string {
  const dispatch = useDispatch();
  const target = useSelector((state) => getExpandedLink(state, link));
  const isUnknown = target === undefined && !isPicture && !isImageLink(link) && !isYoutubeLink(link);
  useEffect(() => {
    if (isUnknown) {
      void dispatch(getRedirectLocation(link));
    }
  }, [isUnknown, link]);
  return target ?? link;
}
