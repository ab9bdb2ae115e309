import { type BarisLaporan, type Laporan } from './laporan';

/** Ends the names of a balancing's readings: "rSebelum". A measurement's readings have no ending. */
type Sisi = '' | 'Sebelum' | 'Sesudah';

export function lengkapiPengukuran(laporan: Laporan) {
  rapikanMode(laporan);
  laporan.waktu = (laporan.data as { waktu: string }).waktu;
  laporan.kvaTotal = kvaGardu(laporan, '');
}

export function lengkapiPenyeimbangan(laporan: Laporan) {
  rapikanMode(laporan);
  laporan.kvaSebelum = kvaGardu(laporan, 'Sebelum');
  laporan.kvaSesudah = kvaGardu(laporan, 'Sesudah');
}

/** A report has either directions or photos of the busbar's readings, so a change of mode drops the other. */
function rapikanMode(laporan: Laporan) {
  laporan.mode ??= 'INDUK';
  if (laporan.mode === 'INDUK') {
    laporan.jurusan = [];
    return;
  }
  for (const medan in laporan) {
    if (/^foto(R|S|T|N|Ff|Fn)(Sebelum|Sesudah)?Url$/.test(medan)) laporan[medan] = null;
  }
}

/** The sum over the directions, each with its own voltages. */
function kvaGardu(laporan: Laporan, sisi: Sisi): number | null {
  const fasa = Number((laporan.garduSnapshot as { fasa?: unknown } | null)?.fasa);
  const satuFasa = fasa > 0 && fasa < 3;
  const baris = laporan.mode === 'JURUSAN' ? (laporan.jurusan ?? []) : [laporan];
  const va = baris.reduce((jumlah, satu) => jumlah + dayaSemu(satu, { sisi, satuFasa }), 0);
  return va > 0 ? Math.round(va) / 1000 : null;
}

/** Apparent power in VA; 0 where the currents or the voltages are missing. */
function dayaSemu(baris: BarisLaporan, { sisi, satuFasa }: { sisi: Sisi; satuFasa: boolean }): number {
  const nilai = (titik: string) => Number(baris[titik + sisi] ?? 0);
  const arus = nilai('r') + nilai('s') + nilai('t');
  if (satuFasa) return arus * (nilai('fn') || nilai('ff'));
  return nilai('ff') > 0 ? (Math.sqrt(3) * nilai('ff') * arus) / 3 : nilai('fn') * arus;
}
