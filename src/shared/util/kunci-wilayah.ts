const AWALAN = { ULP: /^ULP\s+/, UP3: /^UP3\s+/, 'SUB ULP': /^SUB\s+(ULP\s+)?/ };

/** What units are compared by: "ULP Kota" and "kota" are the same one. Empty without a name. */
export function kunciWilayah(nama: string | null | undefined, jenis: keyof typeof AWALAN): string {
  return (nama ?? '').trim().toUpperCase().replace(AWALAN[jenis], '');
}
