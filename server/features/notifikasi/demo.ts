import { type Account } from '../../accounts/accounts';
import { type Seed } from '../../core/state';
import { HARI, iso, JAM } from '../../demo/waktu';
import { KELUARGA_LAPORAN, type NamaKeluarga } from '../laporan/keluarga';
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

/** A user's inbox as the last weeks of the demo reports would have filled it. */
export function buatKotakMasuk(user: Account, { state, startedAt }: Seed): Notifikasi[] {
  const semua = PENGUMUMAN.map(([lalu, kabar]) => ({ saat: startedAt - lalu, kabar }));
  const sejak = iso(startedAt - SEJAK_MS);
  for (const nama of KELUARGA) {
    for (const laporan of state.laporan[nama].values()) {
      for (const [ke, langkah] of laporan.workflowHistory.entries()) {
        if (langkah.at < sejak || langkah.at > iso(startedAt)) continue;
        const kabar = kabarLaporan(user, { nama, keluarga: KELUARGA_LAPORAN[nama], laporan }, langkah);
        if (!kabar) continue;
        const akhir = menunggu(langkah.to) && laporan.workflowHistory.slice(ke).find(({ to }) => !menunggu(to));
        if (akhir) kabar.selesai = hasilPengajuan(akhir.to, akhir.action);
        semua.push({ saat: Date.parse(langkah.at), kabar });
      }
    }
  }

  const kotak: Notifikasi[] = [];
  for (const { saat, kabar } of semua.sort((a, b) => a.saat - b.saat)) {
    const dibaca = kabar.selesai || saat < startedAt - SUDAH_DIBACA_MS;
    masukkan(kotak, { ...kabar, dibacaAt: dibaca ? iso(saat) : null }, saat);
  }
  return kotak;
}
