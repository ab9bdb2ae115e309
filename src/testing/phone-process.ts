import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { closeSync, mkdtempSync, openSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { buildSync } from 'esbuild';

import { SECURE_KEYS } from '@/shared/secure/storage';

/** The exit code of a killed phone. Windows gives it the one that Node has for failures, so a phone that fails ends with 2. */
const KILLED = process.platform === 'win32' ? 1 : null;

const patientTimers = require.resolve('../../scripts/lib/patient-timers.cjs');

interface Run {
  /** What the phone's secure store holds. */
  secrets: Record<string, string>;
  env: Record<string, string>;
}

export interface PhoneProcess {
  /** Runs the script to its end, or until it's killed. Returns what it wrote, line by line. Rejects when the script fails. */
  run(options: Run): Promise<string[]>;
  /** Removes what the phone has kept. */
  wipe(): void;
}

/**
 * A phone whose app runs in a process of its own, which a test can kill and start again. The script is bundled once:
 * `const newPhone = preparePhone(require.resolve('@/testing/outbox-phone'))`.
 */
export function preparePhone(script: string): () => PhoneProcess {
  const { outputFiles } = buildSync({
    entryPoints: [script],
    write: false,
    bundle: true,
    platform: 'node',
    format: 'iife',
    external: ['better-sqlite3'],
    alias: {
      'expo-router': require.resolve('./no-screens'),
      'expo-router/react-navigation': require.resolve('./no-screens'),
      'react-native-svg': require.resolve('./no-screens'),
    },
    resolveExtensions: ['.node.ts', '.node.tsx', '.ts', '.tsx', '.js', '.json'],
    // The libraries' development builds take twice as long.
    define: { __DEV__: 'false', 'process.env.NODE_ENV': '"production"' },
  });
  // Only news may stand in the output, and no log.
  const program = `for (const level of ['info', 'warn', 'error']) console[level] = () => {};
    process.once('exit', (code) => code && process.exit(2));
    ${outputFiles[0]!.text}`;

  return () => {
    const folder = mkdtempSync(path.join(tmpdir(), 'dorirur-phone-')).replaceAll(path.sep, '/');
    const news = `${folder}.txt`;
    return {
      async run({ secrets, env }) {
        // A pipe takes only so much at once, and the rest would be lost when the process ends.
        const output = openSync(news, 'w');
        const phone = spawn(process.execPath, ['--require', patientTimers, '-'], {
          // The options are those that this machine gives every Node.
          env: {
            NODE_ENV: 'test',
            NODE_OPTIONS: process.env.NODE_OPTIONS as string,
            TZ: process.env.TZ as string,
            ...env,
          },
          stdio: ['pipe', output, 'inherit'],
        });
        // After a restart it's still the same phone, or the server would take its earlier photos for somebody else's.
        const entries = Object.entries({ [SECURE_KEYS.deviceId]: folder, ...secrets });
        const kept = `{ folder: ${JSON.stringify(folder)}, secrets: new Map(${JSON.stringify(entries)}), databases: new Set() }`;
        phone.stdin!.end(`globalThis.testPhone = ${kept}; ${program}`);
        await once(phone, 'close');
        closeSync(output);
        if (phone.exitCode !== 0 && phone.exitCode !== KILLED) throw new Error('The phone has failed, as told above');
        return readFileSync(news, 'utf8').split('\n').filter(Boolean);
      },
      wipe: () => [folder, news].forEach((one) => rmSync(one, { recursive: true, force: true })),
    };
  };
}
