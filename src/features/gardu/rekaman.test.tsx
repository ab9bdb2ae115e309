import { renderPiece } from '@/testing/render';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { IsiHealthIndex } from './bagian/health-index/HealthIndexGardu';
import { RiwayatItem } from './bagian/riwayat/RiwayatItem';
import { bacaHealthIndex } from './rekaman-health-index';
import { bacaRiwayat } from './rekaman-riwayat';

const HEALTH_INDEX = {
  skor: 39,
  kategori: 'KRITIS',
  kelengkapan: 75,
  sejak: '2024-03-05',
  bobot: { beban: 30, tegangan: 20 },
  komponen: [
    { kunci: 'beban', label: 'Pembebanan', bobot: 30, skor: 10, kategori: 'KRITIS', rincian: '104 %', tanggal: null },
    { kunci: 'tegangan', label: 'Tegangan', bobot: 20, skor: 90, kategori: 'BAIK', rincian: '218 V', tanggal: null },
  ],
  keterangan: ['Pengukuran malam belum ada'],
  pengukuran: { siang: { idLaporan: 'UKR-1', tanggal: '2024-05-01' }, malam: null },
};

const ENTRI = {
  id: 'r2',
  asetGarduId: 'g1',
  action: 'UPDATE',
  updateRequestId: 'u1',
  snapshotBefore: { kodeGardu: 'LWK-1' },
  snapshotAfter: { kodeGardu: 'LWK-2' },
  changedFields: ['kodeGardu', 'ulpKey'],
  submittedByName: 'Eko',
  verifiedByName: 'Dewi',
  verifiedAt: '2024-05-01T01:00:00Z',
  note: 'Salah ketik',
  createdAt: '2024-05-01T01:00:00Z',
  eviden: [{ id: 'e1', jenis: 'Trafo', urutan: 0, fotoUrls: ['a.jpg', 'b.jpg'] }],
};

test('a health index with a broken member shows the rest', () => {
  survivesSpoiltAnswers(HEALTH_INDEX, bacaHealthIndex, (data) => renderPiece(<IsiHealthIndex data={data} />).unmount());
});

test('a history with a broken member shows the rest', () => {
  const jawaban = { count: 2, history: [ENTRI, { ...ENTRI, id: 'r1', eviden: [] }] };
  survivesSpoiltAnswers(jawaban, bacaRiwayat, ({ history: [entry, prev] }) => {
    if (entry) renderPiece(<RiwayatItem entry={entry} prev={prev} open onToggle={() => {}} />).unmount();
  });
});
