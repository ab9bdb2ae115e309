import * as v from 'valibot';

import { kunciUnit } from '../../accounts/lingkup';
import { route } from '../../core/router';
import { bukaKeluarga, periksaLingkup } from './hak';
import { tanggalSchema } from './isian';
import { type Laporan } from './laporan';

const ruasSchema = v.object({ penyulang: v.string(), segmen: v.string() });
type Ruas = v.InferOutput<typeof ruasSchema>;

const cekSchema = v.object({
  tanggal: tanggalSchema,
  ulp: v.string(),
  kecualiId: v.nullish(v.string()),
  realisasiKms: v.optional(v.unknown()),
  ruas: v.array(ruasSchema),
});

const kunci = ({ penyulang, segmen }: Ruas) => `${penyulang}|${segmen}`.toUpperCase().replace(/\s+/g, ' ');

/** Whether a report is about this segment. One without a list of segments names its only one itself. */
const mencakup = (laporan: Laporan, ruas: Ruas) =>
  ((laporan.ruas ?? [laporan]) as Ruas[]).some((satu) => kunci(satu) === kunci(ruas));

/** Tells a KMS form what else was reported for its segments on the same day. It only warns, and refuses nothing. */
export const cekRuas = route('POST /api/laporan-kms-row/cek-ruas', { body: cekSchema }, ({ body, ...call }) => {
  const { semua } = bukaKeluarga(call, 'kms-row');
  periksaLingkup(call.user, { ulp: body.ulp });
  const sehari = ({ id, tanggal, ulp }: Laporan) =>
    tanggal === body.tanggal && kunciUnit(ulp ?? '') === kunciUnit(body.ulp) && id !== body.kecualiId;
  const kms = [...semua.values()].filter(sehari);
  const eksekusi = [...call.state.laporan['eksekusi-row'].values()].filter(sehari);
  const adaRealisasi = Number(String(body.realisasiKms).replace(',', '.')) > 0;

  const peringatan: { indeks: number; pesan: string }[] = [];
  const eksekusiPerRuas = body.ruas.map((ruas, indeks) => {
    if (!ruas.segmen) return null;
    for (const { idLaporan } of kms.filter((lain) => mencakup(lain, ruas))) {
      peringatan.push({ indeks, pesan: `Segmen ini sudah dilaporkan di ${idLaporan} pada tanggal yang sama.` });
    }
    const dikerjakan = eksekusi.filter((laporan) => mencakup(laporan, ruas));
    const pohon = dikerjakan.reduce((total, { jumlah }) => total + Number(jumlah), 0);
    if (dikerjakan.length > 0) return `${dikerjakan.length} laporan eksekusi ROW, ${pohon} pohon`;
    if (adaRealisasi)
      peringatan.push({ indeks, pesan: 'Belum ada laporan eksekusi ROW di segmen ini pada tanggal itu.' });
    return null;
  });
  return { eksekusiPerRuas, peringatan };
});
