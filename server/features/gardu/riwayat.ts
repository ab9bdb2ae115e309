import { type Account } from '../../accounts/accounts';
import { fixedId } from '../../demo/ids';
import { fotoDemo } from '../foto/demo/adegan';
import { type Gardu } from './gardu';

/** One approved change of a substation's record. */
export interface RiwayatGardu {
  id: string;
  asetGarduId: string;
  up3Key: string | null;
  ulpKey: string | null;
  action: 'CREATE' | 'UPDATE';
  createRequestId: string | null;
  updateRequestId: string | null;
  snapshotBefore: object | null;
  snapshotAfter: object;
  changedFields: string[];
  submittedBy: string;
  submittedByName: string;
  submittedAt: string;
  verifiedBy: string;
  verifiedByName: string;
  verifiedAt: string;
  note: string | null;
  createdAt: string;
  eviden: Gardu['eviden'];
}

export function jawabanRiwayat({ up3Key: _, ulpKey: __, eviden, ...entri }: RiwayatGardu) {
  const { id: historyId, createdAt } = entri;
  const baris = (urutan: number) => ({ id: `${historyId}-${urutan}`, historyId, urutan, keterangan: null, createdAt });
  return { ...entri, eviden: eviden.map((foto, urutan) => ({ ...baris(urutan), ...foto })) };
}

const KAPASITAS_LAMA = 100;
const ALAMAT_DIBETULKAN = '2024-09-17T06:10:00.000Z';
const TRAFO_DIGANTI = '2025-06-02T03:30:00.000Z';

/** Gives some of the larger substations a history with a corrected address and a new, bigger transformer. */
export function buatRiwayatGardu(gardu: readonly Gardu[], accounts: readonly Account[]): RiwayatGardu[] {
  return gardu
    .filter(({ kapasitas, eviden }) => (kapasitas ?? 0) > KAPASITAS_LAMA && eviden.length > 0)
    .filter((_, urutan) => urutan % 4 === 0)
    .flatMap((satu) => perbesaran(satu, accounts));
}

function perbesaran(gardu: Gardu, accounts: readonly Account[]): RiwayatGardu[] {
  const { id, up3, up3Key, ulpKey, createdAt, updatedAt: _, eviden, ...isi } = gardu;
  const pengusul = accounts.find((account) => account.role === 'YANTEK' && account.up3 === up3)!;
  const pemeriksa = accounts.find(({ role }) => role === 'ADMIN')!;
  const trafoLama = { ...isi, kapasitas: KAPASITAS_LAMA, noSeriTrafo: '00412876', statusOperasi: 'siaga' };
  const awal = { ...trafoLama, alamat: 'Belakang pasar', legacyId: 'G-0412' };
  const fotoLama = [eviden[0]!, { jenis: 'Nameplate', fotoUrls: [fotoDemo(gardu.kodeGardu, 'nameplate', 2)] }];

  const catat = (action: RiwayatGardu['action'], pada: string) => ({
    id: fixedId('riwayat gardu', id, pada),
    asetGarduId: id,
    up3Key,
    ulpKey,
    action,
    createRequestId: action === 'CREATE' ? fixedId('usulan gardu', id, pada) : null,
    updateRequestId: action === 'UPDATE' ? fixedId('usulan gardu', id, pada) : null,
    submittedBy: pengusul.id,
    submittedByName: pengusul.name,
    submittedAt: pada,
    verifiedBy: pemeriksa.id,
    verifiedByName: pemeriksa.name,
    verifiedAt: pada,
    createdAt: pada,
  });
  return [
    {
      ...catat('CREATE', createdAt),
      snapshotBefore: null,
      snapshotAfter: awal,
      changedFields: [],
      note: null,
      eviden: fotoLama,
    },
    {
      ...catat('UPDATE', ALAMAT_DIBETULKAN),
      snapshotBefore: awal,
      snapshotAfter: trafoLama,
      changedFields: ['alamat', 'legacyId'],
      note: null,
      eviden: fotoLama,
    },
    {
      ...catat('UPDATE', TRAFO_DIGANTI),
      snapshotBefore: trafoLama,
      snapshotAfter: isi,
      changedFields: ['kapasitas', 'noSeriTrafo', 'statusOperasi'],
      note: 'Trafo diganti dengan yang lebih besar.',
      eviden,
    },
  ];
}
