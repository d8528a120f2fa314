/*
 * Adds a file to a form by its path and rewrites the content-disposition header of its part
 * whenever the form's parts are read.
 */
import { uriOf } from "./file_system";
import { encodeHeaderURIStringToUTF8 } from "./header_file_name";

interface FormFile {
  name: string;
  path: string;
  fileName: string;
  type: string;
}

export async function appendFile(form: FormData, { name, path, fileName, type }: FormFile): Promise<void> {
  form.append(name, { uri: uriOf(path), name: fileName, type });
  // Bound because it is called without the form below; appending another file wraps this
  // replacement in turn.
  const getParts = form.getParts.bind(form);
  // The form's own header leaves the name percent-encoded for good.
  form.getParts = () =>
    getParts().map((part) => {
      if (!("uri" in part) || part.fieldName !== name) return part;
      const disposition = `form-data; name="${name}"; filename="${encodeHeaderURIStringToUTF8(fileName)}"`;
      return { ...part, headers: { ...part.headers, "content-disposition": disposition } };
    });
}
