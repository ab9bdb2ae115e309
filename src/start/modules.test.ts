import { PEKERJAAN_OPTIONS } from '@/features/beranda/lapisan/pekerjaan/opsi';
import { KUNCI_DRAF_LAPORAN, menuLaporanBaru } from '@/features/beranda/menu/laporan-baru';
import { menuModul } from '@/features/beranda/menu/modul';
import { LAPORAN_PER_FOKUS } from '@/features/fokus/aturan';
import { MODUL_GALERI } from '@/features/galeri-foto/saringan';
import { MODUL_PEMELIHARAAN } from '@/features/ringkasan/aturan/modul';
import { RUTE_KERJA } from '@/shared/schemas/modul';

const kunci = (menu: ReturnType<typeof menuModul>) => menu.flatMap(({ items }) => items.map(({ key }) => key));

/** The lists that have an order or words of their own, and which the compiler can't check. */
const LISTS = {
  'the menu of new reports': kunci(menuLaporanBaru(null)).map((key) => KUNCI_DRAF_LAPORAN[key]),
  "the officers' own menu": Object.values(LAPORAN_PER_FOKUS).flatMap((keys) =>
    keys.map((key) => KUNCI_DRAF_LAPORAN[key]),
  ),
  'the menu of modules': kunci(menuModul(null)),
  'the layers of the map': PEKERJAAN_OPTIONS.map(({ key }) => key),
  'the gallery': MODUL_GALERI.map(({ key }) => key),
  'the summaries': MODUL_PEMELIHARAAN.map(({ akses }) => akses),
};

test.each(RUTE_KERJA)('%s is in every list of modules', (rute) => {
  const without = Object.entries(LISTS).filter(([, list]) => !(list as readonly unknown[]).includes(rute));
  // Plans and their kilometres are neither places nor photos, and only leaders write them.
  const kms = ["the officers' own menu", 'the layers of the map', 'the gallery', 'the summaries'];
  const expected = rute === 'kms-row' ? kms : [];
  expect(without.map(([name]) => name)).toEqual(expected);
});
