/*
 * Reads a stored file and adds it to a form under its name and type; a missing file throws before
 * the form changes.
 */
import { readFile } from "../files/stored_files.web";

interface FormFile {
  name: string;
  path: string;
  fileName: string;
  type: string;
}

export async function appendFile(form: FormData, { name, path, fileName, type }: FormFile): Promise<void> {
  const file = await readFile(path);
  if (!file) {
    throw new Error(`There is no file ${path}`);
  }
  form.append(name, new Blob([file], { type }), fileName);
}
