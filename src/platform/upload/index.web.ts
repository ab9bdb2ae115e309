import { readFile } from '../files/index.web';
import type { AppendFile } from './types';

export const appendFile: AppendFile = async (form, field, { uri, name, type }) => {
  const file = await readFile(uri);
  // `slice` only changes the media type; it copies no bytes.
  form.append(field, file.slice(0, file.size, type), name);
};
