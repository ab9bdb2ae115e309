import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { useTerhubung } from '@/shared/network/net';
import { secureStore } from '@/shared/secure/storage';

import { peringkatApi, type TanyaPapan, type TanyaRincian } from './api';
import { MODUL_PAPAN, modulTerlihat, type ModulPapan, type OpsiModul } from './aturan';

/** The board is asked for only with a connection: an old one would show ranks that no longer hold. */
export function usePapanPoin(tanya: TanyaPapan) {
  const { modul, from = '', to = '', ulp = '' } = tanya;
  return useQuery({
    queryKey: ['poin-peringkat', modul, from, to, ulp],
    queryFn: () => peringkatApi.papan(tanya),
    enabled: useTerhubung(),
  });
}

/** The app shows no more entries than these, and says so. */
export const BATAS_ENTRI = 500;

export function useRincianPoin(tanya: TanyaRincian) {
  const { modul, userId = '', ulpPetugas = '', from = '', to = '' } = tanya;
  return useQuery({
    queryKey: ['poin-laporan', modul, userId, ulpPetugas, from, to, BATAS_ENTRI],
    queryFn: () => peringkatApi.laporan({ ...tanya, limit: BATAS_ENTRI }),
    enabled: userId !== '' || ulpPetugas !== '',
  });
}

const KUNCI_MODUL = 'dorirur.peringkat.modul';

/** The board of the last visit, as far as the role may see it. A choice of this visit wins over a stored one that comes late. */
export function useModulPapan(role: string | undefined): {
  modul: OpsiModul;
  terlihat: readonly OpsiModul[];
  pilih: (key: ModulPapan) => void;
} {
  const [dipilih, setDipilih] = useState<ModulPapan | null>(null);
  useEffect(() => {
    void secureStore.get(KUNCI_MODUL).then((tersimpan) => {
      const dikenal = MODUL_PAPAN.find(({ key }) => key === tersimpan)?.key;
      if (dikenal) setDipilih((kini) => kini ?? dikenal);
    });
  }, []);
  const terlihat = modulTerlihat(role);
  return {
    modul: terlihat.find(({ key }) => key === dipilih) ?? terlihat[0]!,
    terlihat,
    pilih(key) {
      setDipilih(key);
      // A choice that can't be stored still holds for this visit.
      secureStore.set(KUNCI_MODUL, key).catch(() => {});
    },
  };
}
