/*
 * Holds the clock still to show that the second name counts one up, from 1767225600000 to
 * 1767225600001.
 */
import { alamatSementara } from './berkas-sementara';

test('two files that are named in the same millisecond get different names', () => {
  jest.spyOn(Date, 'now').mockReturnValue(1_767_225_600_000);
  const nama = [alamatSementara('ocr-mtr-', 'png'), alamatSementara('ocr-mtr-', 'png')];
  expect(nama.map((uri) => uri.split('/').at(-1))).toEqual(['ocr-mtr-1767225600000.png', 'ocr-mtr-1767225600001.png']);
});
