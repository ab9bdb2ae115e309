import { type Feature } from './core/feature';
import { auth } from './features/auth/feature';
import { bagikan } from './features/bagikan/feature';
import { bukuPenyulang } from './features/buku-penyulang/feature';
import { cari } from './features/cari/feature';
import { fokus } from './features/fokus/feature';
import { foto } from './features/foto/feature';
import { galeri } from './features/galeri/feature';
import { gangguan } from './features/gangguan/feature';
import { gardu } from './features/gardu/feature';
import { inspeksiGardu } from './features/inspeksi-gardu/feature';
import { inspeksiRutin } from './features/inspeksi-rutin/feature';
import { jaringan } from './features/jaringan/feature';
import { laporan } from './features/laporan/feature';
import { master } from './features/master/feature';
import { material } from './features/material/feature';
import { notifikasi } from './features/notifikasi/feature';
import { pembaruan } from './features/pembaruan/feature';
import { pengajuanGardu } from './features/pengajuan-gardu/feature';
import { peralatan } from './features/peralatan/feature';
import { peta } from './features/peta/feature';
import { poin } from './features/poin/feature';
import { powersync } from './features/powersync/feature';
import { profil } from './features/profil/feature';
import { push } from './features/push/feature';
import { rencana } from './features/rencana/feature';
import { ringkasan } from './features/ringkasan/feature';
import { temuan } from './features/temuan/feature';
import { tiang } from './features/tiang/feature';
import { workOrder } from './features/work-order/feature';

/** What the server can do: a folder in `features/` for each line, in any order. README.md shows how to add one. */
export const features: Feature = [
  ...auth,
  ...bagikan,
  ...bukuPenyulang,
  ...cari,
  ...fokus,
  ...foto,
  ...galeri,
  ...gangguan,
  ...gardu,
  ...inspeksiGardu,
  ...inspeksiRutin,
  ...jaringan,
  ...laporan,
  ...master,
  ...material,
  ...notifikasi,
  ...pembaruan,
  ...pengajuanGardu,
  ...peralatan,
  ...peta,
  ...poin,
  ...powersync,
  ...profil,
  ...push,
  ...rencana,
  ...ringkasan,
  ...temuan,
  ...tiang,
  ...workOrder,
];
