import { viaPembuatan, riwayatLaporan, statusLaporan } from '@/shared/laporan/rekaman';
import { renderPiece } from '@/testing/render';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { TemuanReferenceCard } from './bagian/TemuanReferenceCard';
import { bacaDaftarTemuan, bacaRantai, bacaTemuan } from './rekaman';
import { KELOMPOK_STATUS, labelStatusTemuan, umurTemuanHari } from './status';
import { tempatDariTemuan } from './untuk-laporan';

const TEMUAN = {
  id: 't1',
  idLaporan: 'TMN-1',
  status: 'OPEN',
  klasifikasi: 'VEGETASI',
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  latitude: -0.87,
  longitude: 122.7,
  tanggalTemuan: '2024-03-05',
  deskripsi: 'Dahan dekat kawat',
  items: [{ kategori: 'Vegetasi', jenis: 'Dahan', jumlah: 2 }],
  fotoUrls: ['a', 'b'],
  workflowHistory: [{ action: 'create', via: 'mobile' }],
  pengukuran: [{ alat: 'PD' }],
};
const WILAYAH = { up3: '', ulp: '', subUlp: '', penyulang: '', zona: '', segmen: '' };

test('a finding with a broken member shows the rest, and keeps what this version doesn’t know', () => {
  expect(bacaTemuan(TEMUAN)).toBe(TEMUAN);
  expect(bacaTemuan({ ...TEMUAN, deskripsi: 7 })).toEqual({ ...TEMUAN, deskripsi: null });
  survivesSpoiltAnswers(TEMUAN, bacaTemuan, (temuan) => {
    renderPiece(<TemuanReferenceCard temuan={temuan} />).unmount();
    tempatDariTemuan(temuan, WILAYAH);
    viaPembuatan(riwayatLaporan(temuan));
  });
});

test('a broken finding or report leaves its list usable', () => {
  const { workflowHistory: _, ...baris } = TEMUAN;
  survivesSpoiltAnswers({ temuan: [baris, { ...baris, id: 't2' }] }, bacaDaftarTemuan, ({ temuan }) => {
    for (const satu of temuan) {
      labelStatusTemuan(satu.status);
      umurTemuanHari(satu);
      KELOMPOK_STATUS.forEach(({ cocok }) => cocok(satu));
    }
  });
  survivesSpoiltAnswers({ row: [{ id: 'l1', status: 'PENDING' }], p0: [], jtmr: null }, bacaRantai, (rantai) =>
    Object.values(rantai).flat().map(statusLaporan),
  );
});
