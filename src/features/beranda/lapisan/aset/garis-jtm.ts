import type { MapLine } from '@/components/map/jenis';
import { beroperasi, formatPanjang, namaSegmen, tergambar } from '@/features/aset-jtm/format';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { WARNA_JTM, warnaPenyulang, warnaStatusOperasi, type PetaWarna } from '@/features/aset-jtm/warna';
import { fmtBulat } from '@/shared/util/angka';
import { ingatDengan } from '@/shared/util/ingat';

/** How far a segment lies from the feeder's start. */
function dariPangkal(line: JtmLine): string {
  const { dariPangkalMeter: dari, sampaiPangkalMeter, panjangMeter, rantaiUtuh, kedalaman, urutanAwal } = line;
  if (dari === undefined) return urutanAwal === 0 ? 'Cabang dari saluran lain' : '';
  const batasBawah = rantaiUtuh === false ? '≥ ' : '';
  const sampai = sampaiPangkalMeter ?? panjangMeter;
  return `${batasBawah}${formatPanjang(dari)} → ${formatPanjang(sampai)}${kedalaman === 0 ? ' · pangkal' : ''}`;
}

const garisJtm = ingatDengan((line: JtmLine, color: string): MapLine => {
  const status = line.statusOperasi?.trim().toUpperCase();
  return {
    id: line.id,
    coords: line.coords,
    color,
    dashed: !beroperasi(line.statusOperasi),
    title: namaSegmen(line) || line.id,
    subtitle: line.urutanAwal === 0 ? 'Saluran JTM · Percabangan' : 'Saluran JTM',
    statusLabel: status || '—',
    statusColor: warnaStatusOperasi(line.statusOperasi),
    info: [
      { label: 'Panjang', value: formatPanjang(line.panjangMeter) },
      { label: 'Dari pangkal', value: dariPangkal(line) },
      { label: 'Tiang', value: fmtBulat(line.jumlahTiang) },
      { label: 'Konduktor', value: line.konduktor.join(', ') },
      { label: 'ULP', value: line.ulp },
    ],
  };
});

/** The segments that can be drawn, in the colours of their feeders. */
export const susunGarisJtm = (lines: readonly JtmLine[], warna: PetaWarna): MapLine[] =>
  lines.filter(tergambar).map((line) => garisJtm(line, warnaPenyulang(warna, line.penyulang, WARNA_JTM)));
