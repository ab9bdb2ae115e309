export interface FilePart {
  /** One of the app's own files. */
  uri: string;
  name: string;
  /** Such as "image/jpeg". */
  type: string;
}

/**
 * Adds a file to a form. Its content is read while the form is sent. A file that can't be read rejects here or makes the
 * request fail, whichever the platform notices first.
 */
export type AppendFile = (form: FormData, field: string, part: FilePart) => Promise<void>;
