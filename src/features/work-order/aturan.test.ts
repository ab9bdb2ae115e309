import { objectAnswer } from '@/shared/api/http';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import {
  aksiLanjutanWo,
  alasanTolakBerlaku,
  bolehBatal,
  bolehMulaiKerjakan,
  bolehTolak,
  hitungTerlambat,
  urutkanWorkOrder,
} from './aturan';
import { labelPekerjaanDiminta } from './buat/pekerjaan';
import { normalisasiDetail } from './rekaman';
import { resolveEksekusiRoute, ruteEditLaporanWo, ruteMulaiKerjakan } from './rute';
import { teksTanpaLaporan } from './tanpa-laporan';
import {
  isGalatTautanWorkOrder,
  modeUkurDariParam,
  pekerjaanDiminta,
  periksaGarduTautan,
  tautanAwalDariParam,
  tautanDariDraft,
} from './tautan';
import { formatJarakWo, formatTenggat, labelAksiRiwayat, lokasiRingkasWo, potongCatatan, waktuRelatif } from './teks';

const HARI_INI = '2025-03-10';
const wo = (isi: object = {}) => normalisasiDetail({ id: 'w/1', peranPenerima: 'HAR_KONSTRUKSI', ...isi });

test.each([
  ['DITOLAK', true],
  ['CANCELLED', true],
  ['PENDING', false],
  ['REJECT', false],
  ['CLOSED', false],
])('whether the reason of a refusal still says something about a work order that is %s: %s', (status, berlaku) => {
  expect(alasanTolakBerlaku(wo({ status, alasanTolak: 'Material habis' }))).toBe(berlaku ? 'Material habis' : null);
});

test('a row of the server is read whatever is in it', () => {
  const row = {
    modul: 'toString',
    status: ' on_progress ',
    prioritas: 'darurat',
    waktuUkur: 'malam',
    jumlahLaporan: '3',
  };
  expect(wo({ ...row, terlambat: 'true', kodeGardu: '  ', fotoRujukanUrls: ['a', '', 5], lain: 1 })).toMatchObject({
    modul: 'pemeliharaan_gardu',
    status: 'DELEGASI',
    prioritas: 'DARURAT',
    waktuUkur: 'MALAM',
    jumlahLaporan: 0,
    terlambat: false,
    kodeGardu: null,
    fotoRujukanUrls: ['a'],
    lain: 1,
    kode: '',
    pekerjaan: [],
    laporan: [],
  });
  expect(['batal', 'foo', undefined].map((status) => wo({ status }).status)).toEqual(['CANCELLED', 'FOO', 'DELEGASI']);
});

test('a work order with a broken member shows the rest', () => {
  const row = {
    id: 'w1',
    peranPenerima: 'HAR_KONSTRUKSI',
    modul: 'pemeliharaan_gardu',
    status: 'PENDING',
    tenggat: '2025-03-09',
    pekerjaan: [{ kategoriPkr: 'Trafo', jumlah: 1 }],
    laporan: [{ id: 'l1', status: 'PENDING', keputusan: { aksi: 'approve', oleh: 'Dewi' } }],
    workflowHistory: [{ seq: 1, action: 'create', to: 'DELEGASI', at: '2025-03-01' }],
  };
  survivesSpoiltAnswers(
    row,
    (jawaban) => normalisasiDetail(objectAnswer(jawaban)),
    (detail) => {
      pekerjaanDiminta(detail.pekerjaan).map(labelPekerjaanDiminta);
      aksiLanjutanWo(detail, 'HAR_KONSTRUKSI');
      ruteEditLaporanWo(detail.modul, 'l1');
      lokasiRingkasWo(detail);
      hitungTerlambat(detail, HARI_INI);
      detail.workflowHistory.map(({ action }) => action && labelAksiRiwayat(action).trim());
    },
  );
});

test.each([
  [{ tenggat: HARI_INI, terlambat: true }, false],
  [{ tenggat: '2025-03-09', status: 'PENDING' }, true],
  [{ tenggat: '2025-01-01', status: 'CLOSED' }, false],
  [{ status: 'REJECT', terlambat: true }, true],
])('%j is late: %s', (isi, terlambat) => expect(hitungTerlambat(wo(isi), HARI_INI)).toBe(terlambat));

test('urgent work comes first, then by due date, priority and age', () => {
  const rows = [
    { kode: 'tanpa' },
    { kode: 'baru', tenggat: '2025-03-20', createdAt: '2' },
    { kode: 'lama', tenggat: '2025-03-20', createdAt: '1' },
    { kode: 'darurat', tenggat: '2025-04-01', prioritas: 'DARURAT' },
    { kode: 'tinggi', tenggat: '2025-03-20', createdAt: '3', prioritas: 'TINGGI' },
  ];
  expect(urutkanWorkOrder(rows.map(wo), HARI_INI).map(({ kode }) => kode)).toEqual([
    'darurat',
    'tinggi',
    'lama',
    'baru',
    'tanpa',
  ]);
});

test.each([
  [{}, 'HAR_KONSTRUKSI', 'mulai tolak'],
  [{}, 'TL_ULP', 'mulai batal'],
  [{}, 'HAR_ROW', ''],
  [{ statusLaporan: 'DRAFT' }, 'ADMIN', ''],
  [{ modul: 'eksekusi_p0' }, 'YANTEK', ''],
  [{ status: 'DITOLAK', jumlahLaporan: 1 }, 'ADMIN', 'batal'],
])('with %j, %s may: %s', (isi, role, boleh) => {
  const aturan = Object.entries({ mulai: bolehMulaiKerjakan, tolak: bolehTolak, batal: bolehBatal });
  expect(aturan.flatMap(([nama, uji]) => (uji(wo(isi), role) ? [nama] : [])).join(' ')).toBe(boleh);
});

test.each([
  [{}, { jenis: 'mulai' }],
  [
    {
      laporan: [
        { id: 'a', status: 'CLOSED' },
        { id: 'b', status: 'DRAFT' },
      ],
    },
    { jenis: 'lanjutkan', laporanId: 'b' },
  ],
  [{ laporan: [{ id: 'a', status: 'PENDING' }], jumlahLaporan: 1 }, null],
  [
    { status: 'REJECT', laporan: [{ id: 'a', status: 'REJECT' }] },
    { jenis: 'perbaiki', laporanId: 'a' },
  ],
  [{ status: 'REVISION' }, { jenis: 'menunggu' }],
])('the next step of %j', (isi, langkah) => expect(aksiLanjutanWo(wo(isi), 'HAR_KONSTRUKSI')).toEqual(langkah));

test.each([
  ['DELEGASI', /^Belum ada laporan/],
  ['PENDING', /^Sudah dilaporkan.* halaman temuannya/],
  ['CLOSED', /^Sudah dilaporkan.* halaman temuannya/],
])('a %s work order whose finding another crew has mended tells where the report is', (status, teks) => {
  expect(teksTanpaLaporan(wo({ modul: 'eksekusi_row', temuanId: 't1', status }), 'tidak-ada')).toMatch(teks);
});

const PENGUKURAN = { asetGarduId: 'g1', waktuUkur: 'MALAM', modeUkur: 'JURUSAN' };
const SEKARANG = Date.parse('2025-03-10T12:00:00Z');

test.each([
  [
    ruteMulaiKerjakan(wo({ ...PENGUKURAN, modul: 'pengukuran_gardu' })),
    '/pengukuran-gardu/create?asetGarduId=g1&workOrderId=w%2F1&waktu=Malam&modeUkur=JURUSAN',
  ],
  [ruteMulaiKerjakan(wo(PENGUKURAN)), '/pemeliharaan-gardu/create?asetGarduId=g1&workOrderId=w%2F1'],
  [ruteMulaiKerjakan(wo({ modul: 'eksekusi_row', temuanId: 't1' })), '/eksekusi-row/create?fromTemuan=t1'],
  [ruteEditLaporanWo('eksekusi_p0', 'l1'), '/eksekusi-p0/l1?buka=edit-submit'],
  [ruteEditLaporanWo('lain', 'l1'), '/pemeliharaan-gardu/create?id=l1&mode=edit-submit'],
  [resolveEksekusiRoute('YANTEK', 'NON_VEGETASI'), '/pemeliharaan-jtmr/create'],
  [resolveEksekusiRoute('HAR_KONSTRUKSI', 'VEGETASI'), null],
  [
    lokasiRingkasWo(wo({ modul: 'eksekusi_row', segmen: 'S1', up3: 'Lawaro', ulp: ' lawaro', zona: 'Z' })),
    'Lawaro · Z',
  ],
  [formatTenggat('2025-02-05'), '5 Feb 2025'],
  [potongCatatan(' satu \n dua tiga', 10), 'satu dua…'],
  [waktuRelatif('2025-03-08T13:00:00Z', SEKARANG), 'kemarin'],
  [waktuRelatif('2025-03-08T12:00:00Z', SEKARANG), '2 hr lalu'],
  [[994, 1234, 12_345, -1].map(formatJarakWo).join('|'), '990 m|1,2 km|12 km|'],
  [modeUkurDariParam(' jurusan '), 'JURUSAN'],
])('%s', (hasil, seharusnya) => expect(hasil).toBe(seharusnya));

test('a link that knows only its ids still guards the substation', () => {
  const tautan = tautanAwalDariParam(' wo-7 ', 'g1');
  expect(periksaGarduTautan(tautan, 'G1')).toBeNull();
  expect(periksaGarduTautan(tautan, 'g2')).toBe('Gardu harus sama dengan gardu Work Order (-)');
  expect(tautanDariDraft({ id: '  ' })).toBeNull();
});

test.each([
  ['WORK ORDER tidak aktif', 'pengukuran_gardu.create', true],
  ['workorderid salah', 'pemeliharaan_gardu.create', true],
  ['work order', 'pengukuran_gardu.edit', false],
  ['work order', 'eksekusi_row.create', false],
  [null, 'pengukuran_gardu.create', false],
])('"%s" for %s is about the link: %s', (pesan, type, hasil) =>
  expect(isGalatTautanWorkOrder(pesan, type)).toBe(hasil),
);
