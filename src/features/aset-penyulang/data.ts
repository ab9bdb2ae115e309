import { useMemo } from 'react';

import { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import { petaWarnaPenyulang } from '@/features/aset-jtm/warna';
import { useAuth } from '@/shared/auth/store';
import { useMasterPenyulang } from '@/shared/master/data';
import { usePowerSyncSyncFlags } from '@/shared/replica/status';

import { saringLingkupMaster, susunPenyulang, type BarisMaster } from './susunan';

const TANPA_BARIS: readonly BarisMaster[] = [];

/** The feeders of the user's units. They are made on the phone, from the master data and the medium-voltage lines. */
export function useAsetPenyulang() {
  const user = useAuth((auth) => auth.user);
  const master = useMasterPenyulang();
  const { connected, hasSynced, downloading } = usePowerSyncSyncFlags();
  const jtm = useAsetJtmLines();
  const { lines } = jtm;

  const rows = master.data?.penyulang ?? TANPA_BARIS;
  const lingkup = useMemo(() => saringLingkupMaster(rows, user), [rows, user]);
  const semua = useMemo(() => susunPenyulang(lingkup, lines), [lingkup, lines]);
  const warna = useMemo(() => petaWarnaPenyulang(lines.map(({ penyulang }) => penyulang)), [lines]);
  const kosong = lingkup.length === 0;
  const isLoading = kosong && master.isLoading;
  return {
    semua,
    warna,
    jtm,
    isLoading,
    /**
     * The phone may never have got the master data of this area: until it has synced again, a shared one has those of the
     * colleague's.
     */
    gagal: kosong && !isLoading && !(hasSynced && connected && !downloading),
  };
}
