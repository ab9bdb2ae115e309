import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import ts from 'typescript';

/** A file, its text, and a piece of the complaint about it; null where it is at home. */
type Case = [file: string, text: string, complaint: string | null];

const LINT: Case[] = [
  ['src/features/a/text.tsx', "export { Text } from 'react-native';", 'Use Text'],
  ['src/shared/ui/Text.tsx', "import { Text } from 'react-native'; export const a = Text;", null],
  ['src/features/a/moving.tsx', 'export const a = <Animated.Text />;', 'Use Text'],
  ['src/features/a/alert.ts', "import { Alert } from 'react-native'; Alert.alert('');", 'showDialog'],
  ['src/features/a/press.tsx', "import { Pressable } from 'react-native'; export const a = Pressable;", 'Sentuh'],
  ['src/features/a/row.tsx', 'export const a = <ScrollView horizontal />;', 'GulirSamping'],
  ['src/features/a/os.ts', "import { Platform } from 'react-native'; export const a = Platform.OS;", 'restricted'],
  ['src/features/a/hex.ts', "export const a = '#0066CC';", 'colour-codes'],
  ['src/features/a/shadow.ts', "export const a = '0 1px 2px rgba(0, 0, 0, 0.2)';", 'colour-codes'],
  ['src/features/a/parse.ts', 'export const a = (at: string) => Date.parse(at);', 'toInstant'],
  ['src/features/a/missing.ts', 'export const a = (at?: string) => new Date(at ?? NaN);', 'toInstant'],
  ['src/features/a/now.ts', 'export const a = (now: number) => new Date(now + 1);', null],
  ['src/features/a/white.ts', "export const a = { borderColor: 'white' };", 'colour-codes'],
  ['src/features/a/number.ts', "export const a = 'Tiang #123';", null],
  ['src/features/a/warna.ts', "export const a = '#0066CC';", null],
  ['src/features/a/light.ts', "import { colors } from '@/shared/ui/token'; export const a = colors;", 'useWarna'],
  ['src/features/a/size.ts', 'export const a = { fontSize: 11 };', 'fontSize of shared'],
  ['src/features/a/label.tsx', 'export const a = <a fontSize={11} />;', 'fontSize of shared'],
  ['src/features/a/token.ts', "import { fontSize } from '@/shared/ui/token'; export const a = { fontSize };", null],
  [
    'src/features/a/send.ts',
    "import { enqueueFotoUploadV2 } from '@/shared/foto-queue/enqueue'; export const a = enqueueFotoUploadV2;",
    'simpanBersama',
  ],
  [
    'src/features/a/sent.ts',
    "import { useMutationStatus } from '@/shared/mutation-queue/hooks'; export const a = useMutationStatus;",
    null,
  ],
  [
    'src/features/a/net.ts',
    "import { useNetStore } from '@/shared/network/net'; export const a = useNetStore;",
    'useTerhubung',
  ],
  ['src/features/a/icons.ts', "import { Map } from 'lucide-react-native'; export const a = Map;", 'one by one'],
  ['src/features/a/icon.ts', "import a from 'lucide-react-native/icons/map'; export const b = a;", null],
  ['src/features/a/native.ts', "export const a = import('expo-sensors');", 'through src/platform'],
  ['src/platform/a/index.ts', "export const a = import('expo-sensors');", null],
  ['src/features/a/page.ts', 'export const a = document.title;', 'no-restricted-globals'],
  ['src/platform/b/index.ts', 'export const a = globalThis.navigator;', 'no-restricted-globals'],
  ['src/platform/b/index.web.ts', 'export const a = [document.title, new Intl.ListFormat()];', null],
  ['src/features/a/list.ts', 'export const a = new Intl.ListFormat();', 'restricted'],
  ['src/features/a/index.ts', 'export const a = 1;', 'no-index'],
  ['src/features/a/again.ts', "export * from './hex';", 'no-index'],
  ['src/features/a/spread.tsx', 'export const a = (b: 1) => <a {...{ b }} />;', 'one by one'],
  ['src/features/a/tile.ts', "export const a = { width: '32%', aspectRatio: 1 };", 'alignSelf'],
  ['src/features/a/photo.ts', "export const a = { width: '100%', aspectRatio: 1 };", null],
  ['src/features/a/fields.ts', 'export const a = (b: 1, c: 1) => ({ ...{ b, c } });', 'one by one'],
  ['src/features/a/use.ts', "import { useId } from 'react'; export const useA = (a: 1) => a && useId();", 'of-hooks'],
];

const IMPORTS: Case[] = [
  ['src/features/a/layar/A.tsx', '', null],
  ['src/features/a/bagian/A.tsx', '', null],
  ['src/features/b/piece.ts', "import '@/features/a/bagian/A';", null],
  ['src/features/b/screen.ts', "import '@/features/a/layar/A';", 'by its address'],
  ['src/features/a/up.ts', "import '@/features/b/piece';", 'floor below'],
  ['src/features/a/listed.ts', "import '@/features/c/same';", null],
  ['src/features/a/a.test.ts', "import '@/features/b/piece';", null],
  ['src/features/b/same.ts', "import '@/features/c/piece';", 'of one floor'],
  ['src/features/c/same.ts', "import '@/features/b/piece';", 'of one floor'],
  ['src/features/c/piece.ts', '', null],
  ['src/features/baru/a.ts', '', 'no floor'],
  ['src/components/up.ts', "import('../features/a/bagian/A');", 'stands below'],
  ['src/platform/c/index.node.ts', '', null],
  ['src/testing/helper.ts', "import '../../server/a';", null],
  ['src/features/b/fake.ts', "import '@/platform/c/index.node';", 'Only tests'],
  ['src/features/b/helper.ts', "import '@/testing/helper';", 'Only tests'],
  ['src/features/b/b.test.ts', "import '@/testing/helper'; import '@/platform/c/index.node';", null],
  ['server/a.ts', '', null],
  ['server/app.ts', "import '../src/shared/ui/a';", 'share no code'],
  ['src/shared/ui/a.ts', '', null],
  ['src/shared/util/up.ts', "import type { A } from '../ui/a';", 'floor below'],
  ['src/shared/baru/a.ts', '', 'no floor'],
  ['src/shared/db/a.ts', '', null],
  ['src/shared/api/a.ts', '', null],
  ['src/shared/db/b.ts', "import '../api/a';", 'of one floor'],
  ['src/shared/api/b.ts', "import '../db/a';", 'of one floor'],
  ['src/features/b/hen.ts', "import './egg';", 'Files import each other'],
  ['src/features/b/egg.ts', "import './hen';", 'Files import each other'],
];

const ROOT = path.join(__dirname, '../..');
const project = mkdtempSync(path.join(tmpdir(), 'dorirur-lint-'));
const output = (...args: string[]) => spawnSync(process.execPath, args, { cwd: project, encoding: 'utf8' });

let lintLines: string[];

beforeAll(() => {
  for (const [file, text] of [...LINT, ...IMPORTS, ['index.ts', ''] as const]) {
    mkdirSync(path.dirname(path.join(project, file)), { recursive: true });
    writeFileSync(path.join(project, file), text);
  }
  cpSync(path.join(ROOT, 'scripts'), path.join(project, 'scripts'), { recursive: true });
  const rules = path.join(project, 'scripts/lint/import-rules.mjs');
  writeFileSync(
    rules,
    readFileSync(rules, 'utf8')
      .replace('const FEATURES = [', "$& ['b', 'c', 'd'], ['a'],")
      .replace('const UPWARD = [', "$& 'features/a → features/c', 'features/d → features/a',"),
  );
  // The little project has no packages to take types from.
  const config = readFileSync(path.join(ROOT, '.oxlintrc.json'), 'utf8');
  writeFileSync(path.join(project, '.oxlintrc.json'), config.replace('"typeAware": true', '"typeAware": false'));
  lintLines = output(path.join(ROOT, 'node_modules/oxlint/bin/oxlint'), '-f', 'unix', 'src').stdout.split('\n');
});
afterAll(() => rmSync(project, { recursive: true }));

const expected = (complaint: string | null): unknown => (complaint ? expect.stringContaining(complaint) : '');

test.each(LINT)('lint of %s: %s', (file, _text, complaint) => {
  expect(lintLines.filter((line) => line.startsWith(`${file}:`)).join('\n')).toEqual(expected(complaint));
});

test.each(IMPORTS)('imports of %s: %s', (file, _text, complaint) => {
  const { stderr, status } = output('scripts/imports.mjs', file);
  expect([stderr, status]).toEqual([expected(complaint), complaint ? 1 : 0]);
});

test('a pair of features that is listed and gone', () => {
  const { stderr, status } = output('scripts/imports.mjs', 'src/features/d');
  expect([stderr, status]).toEqual([expect.stringContaining('Take the pair off'), 1]);
});

test('the type checks take the same files after `npm run dev`, which writes one', () => {
  const configs = ['tsconfig.json', 'tsconfig.web.json'];
  for (const name of configs) cpSync(path.join(ROOT, name), path.join(project, name));
  const files = () =>
    configs.map((name) => {
      const { config } = ts.readConfigFile(path.join(project, name), ts.sys.readFile) as { config: unknown };
      return ts.parseJsonConfigFileContent(config, ts.sys, project).fileNames;
    });
  const before = files();
  writeFileSync(path.join(project, 'expo-env.d.ts'), '');
  expect(files()).toEqual(before);
});
