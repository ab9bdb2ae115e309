import AsyncStorage from '@react-native-async-storage/async-storage';

import type { KeyValueStore } from './types';

/** Android stores a row of more than 2 MB, but can't read it again. A character takes up to three bytes. */
const MAX_LENGTH = 600_000;
/** What stands under the key of a longer value: this, and the number of its parts. */
const IN_PARTS = 'in-parts:';

const partKey = (key: string, index: number) => `${key}#${index}`;

function split(value: string): string[] {
  const parts: string[] = [];
  for (let start = 0; start < value.length; start += parts.at(-1)!.length) {
    const part = value.slice(start, start + MAX_LENGTH);
    // Half an emoji can't be stored.
    parts.push(part.length === MAX_LENGTH && /[\uD800-\uDBFF]/.test(part.at(-1)!) ? part.slice(0, -1) : part);
  }
  return parts;
}

async function get(key: string): Promise<string | null> {
  const value = await AsyncStorage.getItem(key);
  if (!value?.startsWith(IN_PARTS)) return value;
  const keys = Array.from({ length: Number(value.slice(IN_PARTS.length)) }, (_, index) => partKey(key, index));
  const [now, ...parts] = (await AsyncStorage.multiGet([key, ...keys])).map(([, text]) => text);
  // Another value may have been stored meanwhile.
  return now === value ? parts.join('') : get(key);
}

/** Parts that a shorter value no longer needs stay until a longer one replaces them, or the key is removed. */
async function set(key: string, value: string): Promise<void> {
  if (value.length <= MAX_LENGTH) return AsyncStorage.setItem(key, value);
  const parts = split(value);
  // The library stores all of these, or none.
  await AsyncStorage.multiSet([
    [key, IN_PARTS + parts.length],
    ...parts.map((part, index): [string, string] => [partKey(key, index), part]),
  ]);
}

async function remove(key: string): Promise<void> {
  const keys = await AsyncStorage.getAllKeys();
  await AsyncStorage.multiRemove([key, ...keys.filter((one) => one.startsWith(`${key}#`))]);
}

export const keyValueStore: KeyValueStore = { get, set, remove };
