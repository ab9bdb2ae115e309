import * as v from 'valibot';

/** The measurement levels, from the mildest to the worst. */
const TINGKAT_UKUR = ['NORMAL', 'WASPADA', 'KRITIS'] as const;
export type TingkatUkur = (typeof TINGKAT_UKUR)[number];

/**
 * A value at or above these limits is at least that level. They differ from the limits that are built into the app,
 * so that a phone which ignores the server's limits gives itself away.
 */
export const AMBANG_TIER2 = { termoWaspadaC: 55, termoKritisC: 75, pdWaspadaDb: 3, pdKritisDb: 9 };

const kiriman = {
  titikUkur: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(120)),
  tingkatManual: v.nullish(v.picklist(TINGKAT_UKUR)),
  alasanKoreksi: v.nullish(v.string()),
};
const nilai = (maks: number) => v.pipe(v.number(), v.minValue(-50), v.maxValue(maks));

/** The measurements of a point as a phone sends them: at most one of each instrument. */
export const pengukuranSchema = v.pipe(
  v.array(
    v.variant('alat', [
      v.strictObject({ alat: v.literal('THERMOVISION'), ...kiriman, suhuTitikC: nilai(1500) }),
      v.strictObject({ alat: v.literal('PD'), ...kiriman, nilaiDb: nilai(200) }),
    ]),
  ),
  v.minLength(1),
  v.check((semua) => new Set(semua.map(({ alat }) => alat)).size === semua.length, 'satu pengukuran per alat'),
);
export type PengukuranDikirim = v.InferOutput<typeof pengukuranSchema>[number];

/** A graded measurement. Photos of the instrument's screen arrive later. */
export type Pengukuran = PengukuranDikirim & {
  tingkatManual: TingkatUkur | null;
  alasanKoreksi: string | null;
  tingkatOtomatis: TingkatUkur;
  /** The level that counts: the officer's correction, or else the automatic one. */
  tingkat: TingkatUkur;
  fotoUrls: string[];
};

const ALAT = {
  THERMOVISION: { label: 'Thermovision', satuan: '°C', grupFoto: 'termal' },
  PD: { label: 'Partial Discharge', satuan: 'dBµV', grupFoto: 'pd' },
};

const angkaUkur = (satu: PengukuranDikirim) => (satu.alat === 'PD' ? satu.nilaiDb : satu.suhuTitikC);

function tingkatDari(satu: PengukuranDikirim): TingkatUkur {
  const { termoWaspadaC, termoKritisC, pdWaspadaDb, pdKritisDb } = AMBANG_TIER2;
  const [waspada, kritis] = satu.alat === 'PD' ? [pdWaspadaDb, pdKritisDb] : [termoWaspadaC, termoKritisC];
  return angkaUkur(satu) >= kritis ? 'KRITIS' : angkaUkur(satu) >= waspada ? 'WASPADA' : 'NORMAL';
}

export const tingkatTerburuk = (semua: readonly TingkatUkur[]): TingkatUkur =>
  [...TINGKAT_UKUR].reverse().find((tingkat) => semua.includes(tingkat)) ?? 'NORMAL';

/**
 * Grades measurements, and makes the items that stand for them in a finding: one for each that isn't normal. In a
 * correction, `tersimpan` are the record's own measurements: an unchanged value keeps its level, and each instrument
 * its photos.
 */
export function nilaiPengukuran(dikirim: readonly PengukuranDikirim[], tersimpan: readonly Pengukuran[] = []) {
  const pengukuran = dikirim.map((satu): Pengukuran => {
    const lama = tersimpan.find(({ alat }) => alat === satu.alat);
    const isTetap = lama !== undefined && angkaUkur(lama) === angkaUkur(satu);
    const tingkatOtomatis = isTetap ? lama.tingkatOtomatis : tingkatDari(satu);
    const tingkatManual = satu.tingkatManual && satu.tingkatManual !== tingkatOtomatis ? satu.tingkatManual : null;
    return {
      ...satu,
      tingkatManual,
      alasanKoreksi: (tingkatManual && satu.alasanKoreksi) ?? null,
      tingkatOtomatis,
      tingkat: tingkatManual ?? tingkatOtomatis,
      fotoUrls: lama?.fotoUrls ?? [],
    };
  });
  const terburuk = tingkatTerburuk(pengukuran.map(({ tingkat }) => tingkat));
  return { pengukuran, terburuk, items: itemUkur(pengukuran) };
}

/** The items that stand for measurements: one for each that isn't normal. */
export const itemUkur = (pengukuran: readonly Pengukuran[] | null) =>
  (pengukuran ?? []).filter(({ tingkat }) => tingkat !== 'NORMAL').map(itemOtomatis);

export const adalahItemUkur = ({ kategori }: { kategori: string }) =>
  Object.values(ALAT).some(({ label }) => label === kategori);

function itemOtomatis(satu: Pengukuran) {
  const { label, satuan } = ALAT[satu.alat];
  return {
    masterTemuanId: null,
    kategori: label,
    jenis: `${satu.titikUkur} ${String(angkaUkur(satu)).replace('.', ',')} ${satuan}`,
    prioritas: satu.tingkat === 'KRITIS' ? 'P1' : 'P2',
    jumlah: 1,
  };
}

/** The measurement whose `fotoUrls` hold a photo group: "termal", "pd", or one with a component, as "pd:TRAFO". */
export function pengukuranFoto(semua: readonly Pengukuran[] | null | undefined, grup: string): Pengukuran | undefined {
  return semua?.find(({ alat }) => ALAT[alat].grupFoto === grup.split(':')[0]);
}
