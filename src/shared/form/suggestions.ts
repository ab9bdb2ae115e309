import { isPlainObject, type PlainObject } from '@/shared/util/json';

// What a user chose most often in earlier reports. The reports come newest first, as they were stored.

export interface SaranPekerjaan {
  kategori: string;
  jenis: string;
  item: string;
  /** How many of the user's reports hold it. */
  n: number;
}
export type SaranMaterial = Omit<SaranPekerjaan, 'jenis'>;

type Part = string | null | undefined;

const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : '');
const keyOf = (...parts: unknown[]) => parts.map((part) => trimmed(part).toUpperCase()).join('|');
const rowsOf = (list: unknown) => (Array.isArray(list) ? list.filter(isPlainObject) : []);

/** What a work item is matched by, whatever its case and blanks. */
export const kunciPekerjaan = (kategori: Part, jenis: Part, item: Part): string => keyOf(kategori, jenis, item);
export const kunciMaterial = (kategori: Part, item: Part): string => keyOf(kategori, item);

/** Each report counts once for a key. Of equally frequent ones, the one from the newer report comes first. */
function mostFrequent<Value extends object>(
  reports: readonly unknown[],
  userId: string,
  candidatesOf: (report: PlainObject) => [key: string, value: Value][],
): (Value & { n: number })[] {
  const counted = new Map<string, Value & { n: number }>();
  for (const report of reports) {
    if (!isPlainObject(report) || report.createdBy !== userId) continue;
    const seen = new Set<string>();
    for (const [key, value] of candidatesOf(report)) {
      if (seen.has(key)) continue;
      seen.add(key);
      const known = counted.get(key) ?? { ...value, n: 0 };
      counted.set(key, { ...known, n: known.n + 1 });
    }
  }
  return [...counted.values()].sort((a, b) => b.n - a.n);
}

export function saranPekerjaan(reports: readonly unknown[], userId: string, limit = 10): SaranPekerjaan[] {
  return mostFrequent(reports, userId, ({ items }) =>
    rowsOf(items)
      .map((row) => ({ kategori: trimmed(row.kategoriPkr), jenis: trimmed(row.jenisPkr), item: trimmed(row.item) }))
      .filter(({ kategori, item }) => kategori && item)
      .map((value) => [kunciPekerjaan(value.kategori, value.jenis, value.item), value]),
  ).slice(0, limit);
}

export function saranMaterial(reports: readonly unknown[], userId: string, limit = 10): SaranMaterial[] {
  return mostFrequent(reports, userId, ({ materials }) =>
    rowsOf(materials)
      .map((row) => ({ kategori: trimmed(row.kategori), item: trimmed(row.item) }))
      .filter(({ item }) => item)
      .map((value) => [kunciMaterial(value.kategori, value.item), value]),
  ).slice(0, limit);
}

/** Only names of the master list, written as it writes them. */
export function saranJenisPohon(
  reports: readonly unknown[],
  userId: string,
  masterNames: readonly string[],
  limit = 8,
): string[] {
  const byKey = new Map(masterNames.map((name) => [keyOf(name), name]));
  const counted = mostFrequent<{ name: string }>(reports, userId, ({ jenisPohon }) => {
    const name = byKey.get(keyOf(jenisPohon));
    return name ? [[keyOf(name), { name }]] : [];
  });
  return counted.slice(0, limit).map(({ name }) => name);
}
