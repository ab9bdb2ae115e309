import { jarakKeJalurMeter } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { jalurSekitar } from '@/shared/geo/kotak';
import type { JtmLine } from '@/shared/lokasi/garis-jtm';
import { ingatPerDaftar } from '@/shared/master/per-daftar';
import { type BarisDengan, barisSama } from '@/shared/master/saring';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

export { jarakKeJalurMeter };

export const RADIUS_SARAN_METER = 300;
export const MAKS_SARAN = 10;

export interface SaranSegmen {
  line: JtmLine;
  /** Rounded. */
  jarakMeter: number;
  /** What a form takes over, in the words of the master data. */
  isian: SegmenWilayah;
}

type BarisPenyulang = BarisDengan<keyof SegmenWilayah>;

/** Returns the lines of a ULP, or all lines when no ULP is given. */
const garisDalamUlp = ingatPerDaftar((lines: readonly JtmLine[], kunciUlp: string): readonly JtmLine[] =>
  lines.filter(({ ulp, coords }) => coords.length > 0 && (!kunciUlp || kunciWilayah(ulp, 'ULP') === kunciUlp)),
);

/** The master data of a line: of its own unit, if that one has a segment of this name. */
function barisMaster(line: JtmLine, penyulang: readonly BarisPenyulang[]): BarisPenyulang | undefined {
  const senama = (['penyulang', 'zona', 'segmen'] as const).reduce(
    (sisa, kolom) => barisSama(sisa, kolom, line[kolom]),
    penyulang,
  );
  const seunit = (kolom: 'ulp' | 'up3', jenis: 'ULP' | 'UP3') =>
    senama.find((baris) => kunciWilayah(baris[kolom], jenis) === kunciWilayah(line[kolom], jenis));
  return seunit('ulp', 'ULP') ?? seunit('up3', 'UP3') ?? senama[0];
}

function isianSegmen(line: JtmLine, penyulang: readonly BarisPenyulang[]): SegmenWilayah {
  const baris = barisMaster(line, penyulang);
  const isi = (kolom: keyof SegmenWilayah) => (baris?.[kolom] ?? line[kolom] ?? '').trim();
  return { up3: isi('up3'), ulp: isi('ulp'), penyulang: isi('penyulang'), zona: isi('zona'), segmen: isi('segmen') };
}

interface DataJaringan {
  lines: readonly JtmLine[];
  penyulang: readonly BarisPenyulang[];
}

/** The segments that pass near a point, nearest first; only those of one ULP when it is named. */
export function saranSegmen(
  { latitude, longitude }: Koordinat,
  ulp: string | null,
  { lines, penyulang }: DataJaringan,
): SaranSegmen[] {
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) return [];
  return jalurSekitar({ latitude, longitude }, garisDalamUlp(lines, kunciWilayah(ulp, 'ULP')), RADIUS_SARAN_METER)
    .map((line) => ({ line, meter: jarakKeJalurMeter(latitude, longitude, line.coords) }))
    .filter(({ meter }) => meter <= RADIUS_SARAN_METER)
    .sort((a, b) => a.meter - b.meter)
    .slice(0, MAKS_SARAN)
    .map(({ line, meter }) => ({ line, jarakMeter: Math.round(meter), isian: isianSegmen(line, penyulang) }));
}
