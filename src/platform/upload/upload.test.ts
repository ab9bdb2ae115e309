import { files } from '../files/index.node';
import { appendFile } from './index.node';
import { uploadContract } from './test-contract';

test.each(uploadContract)('$title', async ({ run, expected }) => {
  expect(await run({ appendFile, files })).toEqual(expected);
});
