import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { testPhone } from '@/platform/test-phone';

import { createFaults } from '../test-faults';
import type { KeyValueStore } from './types';

/** Matched against "get", "set" or "remove" and the key. */
export const keyValueFaults = createFaults();

const file = path.join(testPhone.folder, 'key-value.json');

const read = () => (existsSync(file) ? (JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>) : {});

function write(values: Record<string, string | undefined>): void {
  mkdirSync(testPhone.folder, { recursive: true });
  writeFileSync(file, JSON.stringify(values));
}

export const keyValueStore: KeyValueStore = {
  async get(key) {
    await keyValueFaults.check(`get ${key}`);
    return read()[key] ?? null;
  },
  async set(key, value) {
    await keyValueFaults.check(`set ${key}`);
    write({ ...read(), [key]: value });
  },
  async remove(key) {
    await keyValueFaults.check(`remove ${key}`);
    write({ ...read(), [key]: undefined });
  },
};
