import type { ImageMetadataRecord, PostMetadata } from "@/model/types/posts";

export interface Size {
  width: number;
  height: number;
}

const IMAGE_MAX_HEIGHT = 350;
/** Smaller pictures are enlarged to this, so that they can be seen and tapped. */
const IMAGE_MIN_DIMENSION = 50;
const MOST_GIF_PIXELS = 100 * 1024 * 1024;

/**
 * How large a picture is drawn in the room that there is for it; nothing while its own size is unknown. Without a
 * height the room is as high as pictures may be in a list.
 */
export function calculateDimensions(
  height = 0,
  width = 0,
  viewPortWidth = 0,
  viewPortHeight = 0,
): Size | undefined {
  if (!height || !width) {
    return undefined;
  }
  const ratio = height / width;
  const byWidth = (value: number): Size => ({ width: value, height: value * ratio });
  const byHeight = (value: number): Size => ({ width: value / ratio, height: value });

  const fitted =
    width > viewPortWidth ? byWidth(viewPortWidth) : byWidth(Math.max(width, IMAGE_MIN_DIMENSION));
  const mostHeight = viewPortHeight || IMAGE_MAX_HEIGHT;
  if (fitted.height > mostHeight) {
    return byHeight(mostHeight);
  }
  const isFlat = fitted.height < IMAGE_MIN_DIMENSION && IMAGE_MIN_DIMENSION / ratio <= viewPortWidth;
  return isFlat ? byHeight(IMAGE_MIN_DIMENSION) : fitted;
}

/** A long animation can take more memory than the device has. */
export const isGifTooLarge = ({
  format,
  width,
  height,
  frame_count = 0,
}: Partial<ImageMetadataRecord> = {}) =>
  format === "gif" && (width ?? 0) * (height ?? 0) * frame_count > MOST_GIF_PIXELS;

/** What the server knows of a picture in a post. */
export const findImageMetadata = (
  images: PostMetadata["images"] = {},
  url: string,
): ImageMetadataRecord | undefined => (Object.hasOwn(images, url) ? images[url] : undefined);
