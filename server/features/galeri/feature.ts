import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { originOf } from '../../core/incoming';
import { pageQuery } from '../../core/page';
import { json } from '../../core/reply';
import { route } from '../../core/router';
import { fotoBerlabel, type FotoBerlabel } from '../foto/alamat';
import { laporanTerlihat, periodeQuery, terbaruDulu } from '../laporan/baca';
import { fotoLaporan } from '../laporan/foto';
import { type Pemanggil } from '../laporan/hak';
import { cariKeluarga, KELUARGA_LAPORAN, NAMA_KELUARGA } from '../laporan/keluarga';
import { type BarisLaporan } from '../laporan/laporan';
import { PEMBACA_TEMUAN, temuanTerlihat } from '../temuan/feature';
import { GRUP_FOTO_TEMUAN } from '../temuan/temuan';

/** Older photos than these are not listed, and the answer says so. */
const BATAS_FOTO = 5000;

const galeriQuery = v.object({
  ...periodeQuery,
  modul: v.optional(v.string(), ['temuan', ...NAMA_KELUARGA].join(',')),
  /** "1" lists collages too, "only" nothing else. */
  collage: v.optional(v.picklist(['1', 'only'])),
  ...pageQuery(200),
});

interface Berfoto {
  modul: string;
  modulLabel: string;
  rekaman: BarisLaporan & { createdAt: string };
  tanggal: string;
  foto: () => FotoBerlabel[];
}

export const galeri: Feature = [
  route('GET /api/galeri-foto', { query: galeriQuery }, ({ query, incoming, ...call }) => {
    const { from, to, collage, limit, offset } = query;
    const dicari = ({ grup }: FotoBerlabel) => collage === '1' || (grup === 'collage') === (collage === 'only');
    const semua = [...new Set(query.modul.split(','))]
      .flatMap((modul) => rekamanModul(call, modul))
      .filter(({ tanggal }) => from <= tanggal && tanggal <= to)
      .sort((a, b) => terbaruDulu(a.tanggal, b.tanggal) || terbaruDulu(a.rekaman.createdAt, b.rekaman.createdAt));

    const cocok: (FotoBerlabel & { dari: Berfoto })[] = [];
    for (const dari of semua) {
      if (cocok.length > BATAS_FOTO) break;
      for (const satu of dari.foto().filter(dicari)) cocok.push({ dari, ...satu });
    }
    const terpotong = cocok.splice(BATAS_FOTO).length > 0;
    const jumlahPerTanggal: Record<string, number> = {};
    for (const { dari } of cocok) jumlahPerTanggal[dari.tanggal] = (jumlahPerTanggal[dari.tanggal] ?? 0) + 1;

    const foto = cocok
      .slice(offset, offset + limit)
      .map(({ dari: { modul, modulLabel, rekaman, tanggal }, url, label }) => ({
        id: `${rekaman.id}:${label}:${url}`,
        tanggal,
        grup: label,
        modul,
        modulLabel,
        kodeLaporan: rekaman.idLaporan,
        recordId: rekaman.id,
        lokasi: rekaman.kodeGardu ?? [rekaman.penyulang, rekaman.segmen].filter(Boolean).join(' · '),
        penyulang: rekaman.penyulang,
        fotoPath: url,
        url: originOf(incoming) + url,
      }));
    // A finished reply, because in a plain value `fotoPath` would be made a whole address like any other photo's.
    return json(200, { foto, total: cocok.length, offset, count: foto.length, jumlahPerTanggal, terpotong });
  }),
];

/** What the user may see of a module; nothing of one that is unknown or closed to the user's role. */
function rekamanModul(call: Pemanggil, modul: string): Berfoto[] {
  if (modul === 'temuan' && PEMBACA_TEMUAN.includes(call.user.role)) {
    return temuanTerlihat(call).map((rekaman) => {
      const foto = () => fotoBerlabel(rekaman, GRUP_FOTO_TEMUAN);
      return { modul, modulLabel: 'Temuan', rekaman, tanggal: rekaman.tanggalTemuan, foto };
    });
  }
  const nama = cariKeluarga(modul);
  const keluarga = nama && KELUARGA_LAPORAN[nama];
  if (!keluarga?.pembaca.includes(call.user.role)) return [];
  return laporanTerlihat(call, modul).map((rekaman) => {
    const foto = () => fotoLaporan(keluarga, rekaman);
    return { modul, modulLabel: keluarga.label, rekaman, tanggal: rekaman.tanggal, foto };
  });
}
