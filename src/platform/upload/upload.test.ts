import { files } from '../files/index.node';
import { uploadContract } from './test-contract';
import { appendFile } from './index.node';

test.each(uploadContract)('$title', async ({ run, expected }) => {
  expect(await run({ appendFile, files })).toEqual(expected);
});
