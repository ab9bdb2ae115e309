import { files } from '../files/index.node';
import type { AppendFile } from './types';

export const appendFile: AppendFile = async (form, field, { uri, name, type }) => {
  const bytes = await files.readBytes(uri);
  form.append(field, new Blob([bytes as Uint8Array<ArrayBuffer>], { type }), name);
};
