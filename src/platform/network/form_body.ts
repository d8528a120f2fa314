/*
 * Builds the form of an upload from its parts, in their order. A text becomes a plain field, while
 * a file goes in as a URI with its name and type, and its header is rewritten when the parts are
 * asked for.
 */
import { uriOf } from "../files/native_paths";
import { encodeHeaderURIStringToUTF8 } from "./header_file_name";
import type { UploadPart } from "./types/transfer";

interface NativePart {
  fieldName: string;
  headers: Record<string, string>;
}

interface NativeForm {
  append(name: string, file: { uri: string; name: string; type: string }): void;
  getParts(): NativePart[];
}

function appendFile(
  form: FormData | NativeForm,
  { name, path, fileName, type }: Exclude<UploadPart, { value: string }>,
): void {
  if (!("getParts" in form)) {
    return;
  }
  form.append(name, { uri: uriOf(path), name: fileName, type });
  // Bound before the replacement below, because the wrapper calls it without a receiver. A second
  // file wraps the first one's wrapper, so the header changes add up.
  const getParts = form.getParts.bind(form);
  // The form's own header leaves the name percent-encoded for good.
  const disposition = `form-data; name="${name}"; filename="${encodeHeaderURIStringToUTF8(fileName)}"`;
  form.getParts = () =>
    getParts().map((part) =>
      part.fieldName === name
        ? { ...part, headers: { ...part.headers, "content-disposition": disposition } }
        : part,
    );
}

/** A multipart form. */
export async function createFormBody(parts: readonly UploadPart[]): Promise<FormData | Blob> {
  const form = new FormData();
  for (const part of parts) {
    // Only text parts have a `value`, so this test also narrows the type for the file branch.
    if ("value" in part) {
      form.append(part.name, part.value);
    } else {
      appendFile(form, part);
    }
  }
  return form;
}
