const AWALAN = { ULP: /^ULP\s+/, UP3: /^UP3\s+/ };

/** What units are compared by: "ULP Kota" and "kota" are the same one. Empty without a name. */
export function kunciWilayah(nama: string | null | undefined, jenis: 'ULP' | 'UP3'): string {
  return (nama ?? '').trim().toUpperCase().replace(AWALAN[jenis], '');
}
