import type { Asal } from '@/shared/form/asal';
import { createSingleParentLaporanV2 } from '@/shared/laporan/buat';
import type { KolomLaporan } from '@/shared/laporan/kolom';
import type { KmsRow } from '@/shared/schemas/kms-row';

import { kmsWilayahMemory } from './data';
import { angkaKms, isianDariLaporan, realisasiIsian, type IsianKms } from './form/isian';
import { ringkasDariRuas, ruasDari, ruasSama, susunRuasKirim } from './ruas';

function headerKms(isian: IsianKms) {
  const { up3, ulp, tanggal, statusPadam, tahap } = isian;
  const ruas = susunRuasKirim(isian.ruas);
  return {
    up3,
    ulp,
    ...ringkasDariRuas(ruas),
    tanggal,
    statusPadam,
    tahap,
    rencanaKms: angkaKms(isian.rencanaKms),
    realisasiKms: realisasiIsian(isian),
    catatan: isian.catatan.trim() || null,
    ruas,
  } satisfies KolomLaporan<'kms_row'>;
}

/** Queues a new report and its submission. Returns its id. */
export function createKmsRowV2(isian: IsianKms, asal: Asal): Promise<string> {
  asal.progress('Menyimpan draft...');
  return createSingleParentLaporanV2('kms_row', asal, { header: headerKms(isian) });
}

type PerubahanKms = Partial<ReturnType<typeof headerKms>>;

/**
 * The fields of the form that differ from the report, with those that belong to them. Somebody else may have changed the others
 * since: a realised length would stand in his plan, and a segment in his unit. `yangDilihat` compares the names of an edit's fields
 * with the record's, and can't do it here: an older report has no `ruas`, so its only segment would always count as changed.
 */
export function perubahanKms(laporan: KmsRow, isian: IsianKms): PerubahanKms {
  const baru = headerKms(isian);
  // As the form has shown it: a stage that only a newer version of the app knows looks like a plan there, and stays as it is.
  const { ruas: ruasLama, ...lama } = headerKms(isianDariLaporan(laporan));
  const berubah = (Object.keys(lama) as (keyof typeof lama)[]).filter((kolom) => baru[kolom] !== lama[kolom]);
  const { tahap, realisasiKms, up3, ulp, ruas } = baru;
  const ada = (...kolom: typeof berubah) => kolom.some((satu) => berubah.includes(satu));
  return {
    ...Object.fromEntries(berubah.map((kolom) => [kolom, baru[kolom]])),
    ...(ada('tahap', 'realisasiKms') && { tahap, realisasiKms }),
    ...((ada('up3', 'ulp') || !ruasSama(ruas, ruasLama)) && { up3, ulp, ruas, ...ringkasDariRuas(ruas) }),
  };
}

/**
 * Makes the changes for each save of one edit dialog. A field that an earlier save has sent is sent again, because the
 * server may have accepted that save and refused only its submission. Otherwise a field that is put back to its first
 * value would count as unchanged, and the server would keep the value of the earlier save.
 */
export function penyusunEditKms(laporan: KmsRow): (isian: IsianKms) => PerubahanKms {
  let terkirim: PerubahanKms = {};
  return (isian) => {
    const ulang = Object.entries(headerKms(isian)).filter(([kolom]) => kolom in terkirim);
    terkirim = { ...Object.fromEntries(ulang), ...perubahanKms(laporan, isian) };
    return terkirim;
  };
}

/** Remembers the segments, the last one first. Only the newest areas are kept, so the report's first segments stay. */
export async function ingatRuas(userId: string | undefined, { up3, ulp, ruas }: IsianKms): Promise<void> {
  for (const satu of susunRuasKirim(ruas).reverse())
    await kmsWilayahMemory.save(userId, { up3, ulp, ...ruasDari(satu) });
}
