import type { Files } from '../files/types';
import { reasonOf, type ContractCase } from '../test-case';
import type { AppendFile } from './types';

interface Phone {
  appendFile: AppendFile;
  files: Files;
}

const partOf = ({ files }: Phone) => ({ uri: `${files.cache}kirim/a 1.jpg`, name: 'sebelum.jpg', type: 'image/jpeg' });

export const uploadContract: ContractCase<Phone>[] = [
  {
    title: 'a form carries a file with its name, type and content, in its turn',
    async run(phone) {
      const part = partOf(phone);
      await phone.files.writeBytes(part.uri, Uint8Array.of(0, 128, 255, 10));
      const form = new FormData();
      await phone.appendFile(form, 'file', part);
      form.append('hash', 'abc');
      const [[field, file], next] = Array.from(form as unknown as Iterable<[string, File]>) as [
        [string, File],
        unknown,
      ];
      return [field, file.name, file.type, [...new Uint8Array(await file.arrayBuffer())], next];
    },
    expected: ['file', 'sebelum.jpg', 'image/jpeg', [0, 128, 255, 10], ['hash', 'abc']],
  },
  {
    title: 'a file that is gone fails',
    async run(phone) {
      const part = partOf(phone);
      await phone.files.remove(part.uri);
      return (await reasonOf(phone.appendFile(new FormData(), 'file', part))) !== 'nothing failed';
    },
    expected: true,
  },
];
