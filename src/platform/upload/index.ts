import type { AppendFile } from './types';

/** React Native's forms take the address of a file, and the phone streams it past the script. */
export const appendFile: AppendFile = (form, field, part) => {
  form.append(field, part as unknown as Blob);
  return Promise.resolve();
};
