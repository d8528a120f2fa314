/*
 * Names the file records; UPLOAD_FILES_CANCEL is written out because a family has no such ending.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const FileTypes = actionTypes({
  families: ["UPLOAD_FILES"],
  records: [
    "UPLOAD_FILES_CANCEL",
    "RECEIVED_FILES_FOR_POST",
    "RECEIVED_UPLOAD_FILES",
    "RECEIVED_FILE_PUBLIC_LINK",
  ],
});
