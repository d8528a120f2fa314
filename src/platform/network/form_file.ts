/*
 * Adds a stored file to a native form by its URI. The form's `getParts` is then replaced, so that
 * the file's part gets a header with the encoded name whenever the parts are collected.
 */
import { uriOf } from "../files/native_paths";
import { encodeHeaderURIStringToUTF8 } from "./header_file_name";

interface FormFile {
  name: string;
  path: string;
  fileName: string;
  type: string;
}

interface NativePart {
  fieldName: string;
  headers: Record<string, string>;
}

interface NativeForm {
  append(name: string, file: { uri: string; name: string; type: string }): void;
  getParts(): NativePart[];
}

export async function appendFile(
  form: FormData | NativeForm,
  { name, path, fileName, type }: FormFile,
): Promise<void> {
  if (!("getParts" in form)) {
    return;
  }
  form.append(name, { uri: uriOf(path), name: fileName, type });
  const getParts = form.getParts.bind(form);
  // The form's own header leaves the name percent-encoded for good.
  const disposition = `form-data; name="${name}"; filename="${encodeHeaderURIStringToUTF8(fileName)}"`;
  // Parts under other field names pass through unchanged, and the copied part keeps its other
  // headers, such as the content type. The bound original is called here, not `form.getParts`,
  // which would call itself without end.
  form.getParts = () =>
    getParts().map((part) =>
      part.fieldName === name
        ? { ...part, headers: { ...part.headers, "content-disposition": disposition } }
        : part,
    );
}
