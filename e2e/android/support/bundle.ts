import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { Script } from 'node:vm';

import { CACHE } from '../../support/paths';

const FOLDER = path.join(CACHE, 'android/_expo/static/js/android');
const file = path.join(
  FOLDER,
  readdirSync(FOLDER).find((name) => name.endsWith('.js'))!,
);

/** What `scripts/android-test.mjs` has exported. It isn't minified, so the lines of a stack trace can be read. */
export const bundle = new Script(readFileSync(file, 'utf8'), { filename: file });

const { sources } = JSON.parse(readFileSync(`${file}.map`, 'utf8')) as { sources: string[] };

/** The files in the bundle, such as "src/config/env.ts", each at the number of its module. The entry file is number 0. */
export const moduleFiles = sources.slice(sources.indexOf('/index.ts')).map((source) => source.slice(1));
