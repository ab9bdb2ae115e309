import { screen } from '@testing-library/react-native';

import { useAuth } from '@/shared/auth/store';
import { kontras } from '@/shared/ui/kontras';
import { PALET_TERANG } from '@/shared/ui/palet';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { normalisasiRekap, type ItemRekap } from '../data/rekaman';
import { warnaKeadaanTema } from '../warna';
import { penandaRekap, ruteModulRekap, statusRekap, teksRekap, urlFotoRekap } from './aturan';
import { RekapHariIni, type RekapHariIniProps } from './RekapHariIni';

const SAYA = { userId: 'u1', hariIni: '2025-12-08' };
const rekam = (...baris: Partial<ItemRekap>[]) =>
  normalisasiRekap({ items: baris.map((satu, ke) => ({ modul: 'eksekusi-row', id: `l${ke}`, ...satu })) }).items;
const satu = (isi: Partial<ItemRekap>) => rekam(isi)[0]!;

test.each<[Partial<ItemRekap>, string]>([
  [{ modul: 'inspeksi-gardu-laporan', status: 'AKTIF' }, 'Tercatat #15803D'],
  [{ modul: 'inspeksi-rutin', status: 'aktif' }, 'Berjalan #0066CC'],
  [{ modul: 'inspeksi-rutin' }, 'Tanpa status #64748B'],
  [{ modul: 'temuan', status: 'OPEN' }, 'Open #9CA3AF'],
  [{ modul: 'temuan', status: 'CLOSED' }, 'Selesai #16A34A'],
  [{ status: 'REVISION' }, 'Revisi #F97316'],
  [{}, 'Tanpa status #9CA3AF'],
])('%j has the status %s', (isi, harapan) => {
  const { label, warna } = statusRekap(satu(isi));
  expect(`${label} ${warna}`).toBe(harapan);
});

test.each(['DRAFT', 'PENDING', 'REVISION', 'REJECT', 'CLOSED'])('the word for %s can be read in the sun', (status) => {
  const warna = warnaKeadaanTema(statusRekap(satu({ status })).warna, PALET_TERANG);
  expect(kontras(PALET_TERANG.permukaan, warna)).toBeGreaterThanOrEqual(4.5);
});

test.each<[Partial<ItemRekap>, string]>([
  [{ modul: 'inspeksi-rutin', penyulang: 'Anggrek' }, 'Patroli Anggrek'],
  [{ modul: 'inspeksi-rutin' }, 'Patroli tanpa tujuan'],
  [{ jumlah: 2.5, jenisPohon: 'Bambu', eksekusi: 'tebang habis' }, '2,5 Bambu · Tebang Habis'],
  [{ jumlah: 0, jenisPohon: 'Bambu' }, 'Bambu'],
  [{ kodeGardu: 'LWK0001', waktu: 'SIANG' }, 'Gardu LWK0001 · Siang'],
  [{ segmen: 'Segmen  3A', zona: 'Zona 1' }, '3A | Zona 1'],
  [{ label: 'KMS ROW' }, 'KMS ROW'],
])('%j is titled %s', (isi, harapan) => {
  const { judul, lokasi } = teksRekap(satu(isi), SAYA);
  expect(lokasi ? `${judul} | ${lokasi}` : judul).toBe(harapan);
});

test('a marker tells when, where and by whom, and leads to nothing without a point', () => {
  const isi = {
    label: 'Eksekusi ROW',
    zona: 'Zona 1',
    createdByName: 'JOKO susilo',
    createdAt: '2025-12-07T01:15:00Z',
  };
  expect(penandaRekap(satu(isi), SAYA, null)).toBeNull();
  const marker = penandaRekap(satu({ ...isi, latitude: 1, longitude: 2 }), SAYA, 'foto');
  expect(marker).toMatchObject({
    id: 'rekap:eksekusi-row:l0',
    subtitle: 'Eksekusi ROW · Joko Susilo',
    info: [
      { label: 'Jam', value: '7 Des 09.15' },
      { label: 'Lokasi', value: 'Zona 1' },
    ],
  });
});

test('photos have the address of their report, and lists that of their kind', () => {
  const foto = { grup: 'collage' as const, diperbarui: 'a b' };
  expect([
    urlFotoRekap(satu({ foto }))?.split('/api/')[1],
    urlFotoRekap(satu({ foto: { ...foto, diperbarui: null } }), 400)?.split('/api/')[1],
    urlFotoRekap(satu({ modul: 'temuan', foto }))?.split('/api/')[1],
    urlFotoRekap(satu({ modul: 'temuan' })),
  ]).toEqual([
    'laporan-eksekusi-row/l0/foto/collage/0?w=160&v=a%20b',
    'laporan-eksekusi-row/l0/foto/collage/0?w=400',
    'temuan/l0/foto/0?grup=kondisi&w=160',
    null,
  ]);
  expect([
    ruteModulRekap({ modul: 'temuan', label: 'Temuan Gardu' }),
    ruteModulRekap({ modul: 'temuan', label: 'Temuan' }),
    ruteModulRekap({ modul: 'pemeliharaan-gardu', label: 'Pemeliharaan Gardu' }),
    ruteModulRekap({ modul: 'inspeksi-rutin', label: 'Patroli Tier 1' }),
    ruteModulRekap({ modul: 'inspeksi-rutin', label: 'Patroli Tier 2' }),
  ]).toEqual(['/temuan?objek=GARDU', '/temuan', '/pemeliharaan-gardu', '/inspeksi-rutin', '/inspeksi-tier-2']);
});

const abaikan = () => {};
const gambar = (beda: Partial<RekapHariIniProps>) =>
  renderPiece(
    <RekapHariIni
      {...SAYA}
      draf={[]}
      tim={null}
      items={[]}
      dicari={false}
      keadaan="siap"
      menungguSinyal={0}
      eviden={new Map()}
      onBuka={abaikan}
      onBukaAntrean={abaikan}
      onBukaModul={abaikan}
      {...beda}
    />,
  );

test('without reports it says why, and for a team who belongs to it', () => {
  gambar({ keadaan: 'offline', menungguSinyal: 2 });
  screen.getByText('Rekap hari ini butuh sinyal.');
  screen.getByText('2 laporan menunggu sinyal');
  screen.unmount();
  gambar({ tim: { label: 'Yantek Utara', anggota: 4 } });
  screen.getByText('Tim belum mengirim laporan hari ini.');
  screen.getByText('4 akun');
  screen.unmount();
  gambar({ dicari: true });
  screen.getByText('Tidak ada laporan yang cocok.');
});

test('who lacks only his password isn’t told to look for a signal', () => {
  signIn('u1', { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  gambar({ keadaan: 'offline', menungguSinyal: 2 });
  screen.getByText('Rekap hari ini butuh password.');
  screen.getByText('2 laporan menunggu password');
});

test('reports are counted by kind and status, below what was not sent', () => {
  const draf = { kunci: 'd', foto: null, jam: '08.05', judul: 'Pohon', info: null, lokasi: null, onTekan: abaikan };
  const items = rekam(
    { label: 'Eksekusi ROW', status: 'PENDING', jenisPohon: 'Mangga', createdBy: 'u1' },
    { label: 'Temuan', modul: 'temuan', status: 'OPEN', createdBy: 'u2', createdByName: 'gita' },
    { label: 'Eksekusi ROW', status: 'PENDING', createdBy: 'u1' },
  );
  gambar({ draf: [draf], items, tim: { label: 'Tim', anggota: 4 } });
  screen.getByText('Belum dikirim · 1');
  screen.getByLabelText('Buka Eksekusi ROW, 2 laporan hari ini');
  screen.getByText('2 Pending · 1 Open');
  screen.getByText('3 laporan · 2 petugas');
  screen.getByText('Temuan · Gita');
});
