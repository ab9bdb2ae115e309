const AWALAN = { ULP: /^ULP\s+/, UP3: /^UP3\s+/, 'SUB ULP': /^SUB\s+(ULP\s+)?/ };

/** The key by which units are compared: "ULP Kota" and "kota" have the same. Empty without a name. */
export function kunciWilayah(nama: string | null | undefined, jenis: keyof typeof AWALAN): string {
  return (nama ?? '').trim().toUpperCase().replace(AWALAN[jenis], '');
}

/**
 * "ULP Kota" as "Kota", which is how the substation register writes units. A name without the prefix stays as it is.
 */
export function stripPrefix(nama: string | null | undefined, awalan: 'UP3' | 'ULP'): string {
  return nama?.toUpperCase().startsWith(`${awalan} `) ? nama.slice(awalan.length).trim() : (nama ?? '');
}

/** "Zona 1" for a zone that is called "1". Many have the word in their name already. */
export const sebutZona = (nama: string): string => (/^zona\b/i.test(nama) ? nama : `Zona ${nama}`);
