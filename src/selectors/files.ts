import { createSelector } from "reselect";
import { sortFileInfos } from "@/model/files/file_utils";
import { getCurrentUserLocale } from "@/selectors/common";
import { createIdsSelector } from "@/selectors/memoize";
import type { StoreState } from "@/state/types/store";

const getFiles = (state: StoreState) => state.entities.files.files;

const NO_IDS: string[] = [];

/** For each list or row one selector, which gives back the same files until one of them changes. */
export function makeGetFilesForPost() {
  const getStoredFiles = createIdsSelector(
    [getFiles, (state: StoreState, postId: string) => state.entities.files.fileIdsByPostId[postId] ?? NO_IDS],
    (files, ids) => ids.flatMap((id) => files[id] ?? []),
  );
  return createSelector(
    [getStoredFiles, (state: StoreState) => getCurrentUserLocale(state)],
    (files, locale) => sortFileInfos([...files], locale),
  );
}
