import { positif } from '@/features/gardu/aturan/beban';
import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';

type Snapshot = PlainObject | null | undefined;

/** The number of phases of a report's substation, when its snapshot tells. */
export function fasaGardu(snapshot: Snapshot): number | null {
  const fasa = Number(snapshot?.fasa);
  return positif(fasa) ? fasa : null;
}

/** The capacity of its transformer, in kVA. */
const kapasitasGardu = (snapshot: Snapshot): number | null => angkaAtauNull(snapshot?.kapasitas);

export const trafoGardu = (snapshot: Snapshot) => ({
  fasa: fasaGardu(snapshot),
  kapasitasKva: kapasitasGardu(snapshot),
});

/** A form asks for fewer readings only with exactly one phase. Totals and analyses use `isSatuFasa`, which includes two. */
export const tepatSatuFasa = (snapshot: Snapshot): boolean => fasaGardu(snapshot) === 1;

interface LaporanGardu extends Partial<Record<'kodeGardu' | 'up3' | 'ulp' | 'keterangan', string | null>> {
  garduSnapshot?: Snapshot;
  namaGardu?: unknown;
  latitude?: unknown;
  longitude?: unknown;
}

/** What a report's screen says of its substation. The report's own units and point hold over those of its snapshot. */
export function garduLaporan(laporan: LaporanGardu) {
  const snapshot = laporan.garduSnapshot ?? {};
  const latitude = angkaAtauNull(laporan.latitude) ?? angkaAtauNull(snapshot.latitude);
  const longitude = angkaAtauNull(laporan.longitude) ?? angkaAtauNull(snapshot.longitude);
  return {
    kodeGardu: laporan.kodeGardu,
    namaGardu: teksTerisi(snapshot.namaGardu) ?? teksTerisi(snapshot.nama_gardu) ?? teksTerisi(laporan.namaGardu),
    info: { ...snapshot, up3: laporan.up3 ?? snapshot.up3, ulp: laporan.ulp ?? snapshot.ulp },
    keterangan: laporan.keterangan?.trim(),
    // A coordinate of exactly 0 was never measured.
    titik: latitude && longitude ? { latitude, longitude } : null,
  };
}
