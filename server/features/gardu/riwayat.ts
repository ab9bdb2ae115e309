import { type Account } from '../../accounts/accounts';
import { fixedId } from '../../demo/ids';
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

const KAPASITAS_LAMA = 100;

/** Gives some of the larger substations a history in which their transformer was replaced by a bigger one. */
export function buatRiwayatGardu(gardu: readonly Gardu[], accounts: readonly Account[]): RiwayatGardu[] {
  return gardu
    .filter(({ kapasitas, eviden }) => (kapasitas ?? 0) > KAPASITAS_LAMA && eviden.length > 0)
    .filter((_, urutan) => urutan % 4 === 0)
    .flatMap((satu) => perbesaran(satu, accounts));
}

function perbesaran(gardu: Gardu, accounts: readonly Account[]): RiwayatGardu[] {
  const { id, up3, up3Key, ulpKey, createdAt, updatedAt, eviden, ...isi } = gardu;
  const pengusul = accounts.find((account) => account.role === 'YANTEK' && account.up3 === up3)!;
  const pemeriksa = accounts.find(({ role }) => role === 'ADMIN')!;
  const awal = { ...isi, kapasitas: KAPASITAS_LAMA };

  const catat = (action: RiwayatGardu['action'], pada: string) => ({
    id: fixedId('riwayat gardu', id, action),
    asetGarduId: id,
    up3Key,
    ulpKey,
    action,
    createRequestId: action === 'CREATE' ? fixedId('usulan gardu', id, action) : null,
    updateRequestId: action === 'UPDATE' ? fixedId('usulan gardu', id, action) : null,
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
      eviden: eviden.slice(0, 1),
    },
    {
      ...catat('UPDATE', updatedAt),
      snapshotBefore: awal,
      snapshotAfter: isi,
      changedFields: ['kapasitas'],
      note: 'Trafo diganti dengan yang lebih besar.',
      eviden,
    },
  ];
}
