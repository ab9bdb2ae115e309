import { type Account } from '../../accounts/accounts';
import { type Seed } from '../../core/state';
import { HARI, iso, JAM } from '../../demo/waktu';
import { KELUARGA_LAPORAN, type NamaKeluarga } from '../laporan/keluarga';
import { type Laporan } from '../laporan/laporan';
import { hasilPengajuan, type Kabar, kabarLaporan, masukkan, menunggu, type Notifikasi } from './kabar';

/** Not all eight, because the bell of the first screen would make the demo rows of every family. */
const KELUARGA: NamaKeluarga[] = ['eksekusi-row', 'eksekusi-p0'];
const SEJAK_MS = 60 * HARI;
const SUDAH_DIBACA_MS = 7 * HARI;

const PENGUMUMAN: [lalu: number, Kabar][] = [
  [
    2 * JAM,
    {
      kategori: 'siaran',
      judul: 'Waspada cuaca buruk',
      isi: 'Hujan lebat dan angin kencang diperkirakan sore ini. Tunda pekerjaan di atas tiang.',
    },
  ],
  [
    26 * JAM,
    {
      kategori: 'terjadwal',
      judul: 'Apel keselamatan kerja',
      isi: 'Senin pukul 07.30 di halaman kantor. Bawa APD lengkap.',
    },
  ],
];

interface KabarSaat {
  saat: number;
  kabar: Kabar;
}

/** What a user was told of a report during the last weeks. */
function kabarRiwayat(user: Account, nama: NamaKeluarga, laporan: Laporan, startedAt: number): KabarSaat[] {
  const { workflowHistory } = laporan;
  return workflowHistory.flatMap((langkah, ke) => {
    const saat = Date.parse(langkah.at);
    const baru = saat >= startedAt - SEJAK_MS && saat <= startedAt;
    const kabar = baru && kabarLaporan(user, { nama, keluarga: KELUARGA_LAPORAN[nama], laporan }, langkah);
    if (!kabar) return [];
    const akhir = menunggu(langkah.to) && workflowHistory.slice(ke).find(({ to }) => !menunggu(to));
    if (akhir) kabar.selesai = hasilPengajuan(akhir.to, akhir.action);
    return { saat, kabar };
  });
}

/** A user's inbox as the last weeks of the demo reports would have filled it. */
export function buatKotakMasuk(user: Account, { state, startedAt }: Seed): Notifikasi[] {
  const pengumuman = PENGUMUMAN.map(([lalu, kabar]) => ({ saat: startedAt - lalu, kabar }));
  const laporan = KELUARGA.flatMap((nama) =>
    [...state.laporan[nama].values()].flatMap((satu) => kabarRiwayat(user, nama, satu, startedAt)),
  );

  const kotak: Notifikasi[] = [];
  for (const { saat, kabar } of [...pengumuman, ...laporan].sort((a, b) => a.saat - b.saat)) {
    const dibaca = kabar.selesai || saat < startedAt - SUDAH_DIBACA_MS;
    masukkan(kotak, { ...kabar, dibacaAt: dibaca ? iso(saat) : null }, saat);
  }
  return kotak;
}
