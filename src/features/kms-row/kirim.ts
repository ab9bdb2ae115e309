import type { KmsRow } from '@/shared/schemas/kms-row';

import { kmsWilayahMemory } from './data';
import { angkaKms, realisasiIsian, type IsianKms } from './form/isian';
import { ringkasDariRuas, ruasDari, ruasLaporan, ruasSama, susunRuasKirim } from './ruas';

export function headerKms(isian: IsianKms) {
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
  };
}

/** An edit sends only the fields that differ from the report that its dialog was opened with. */
export function perubahanKms(laporan: KmsRow, isian: IsianKms): Partial<ReturnType<typeof headerKms>> {
  const baru = headerKms(isian);
  const lama = {
    tanggal: laporan.tanggal ?? '',
    tahap: laporan.tahap ?? 'Rencana',
    statusPadam: laporan.statusPadam ?? 'Tanpa Padam',
    up3: laporan.up3 ?? '',
    ulp: laporan.ulp ?? '',
    rencanaKms: laporan.rencanaKms ?? null,
    realisasiKms: laporan.realisasiKms ?? null,
    catatan: laporan.catatan?.trim() || null,
  };
  const berubah = (Object.keys(lama) as (keyof typeof lama)[]).filter((kolom) => baru[kolom] !== lama[kolom]);
  return {
    ...Object.fromEntries(berubah.map((kolom) => [kolom, baru[kolom]])),
    ...(!ruasSama(baru.ruas, ruasLaporan(laporan)) && { ruas: baru.ruas, ...ringkasDariRuas(baru.ruas) }),
  };
}

/** From the last segment to the first, so that the report's first ones are the areas that stay remembered. */
export async function ingatRuas(userId: string | undefined, { up3, ulp, ruas }: IsianKms): Promise<void> {
  for (const satu of susunRuasKirim(ruas).reverse())
    await kmsWilayahMemory.save(userId, { up3, ulp, ...ruasDari(satu) });
}
