import { useQuery } from '@tanstack/react-query';

import { useTerhubung } from '@/shared/network/net';
import { useSetelan } from '@/shared/secure/use-setelan';

import { peringkatApi, type TanyaPapan, type TanyaRincian } from './api';
import { MODUL_PAPAN, modulTerlihat, type ModulPapan, type OpsiModul } from './aturan';
import { QK_POIN } from './kunci';

/** The board is asked for only with a connection: an old one would show ranks that no longer hold. */
export function usePapanPoin(tanya: TanyaPapan) {
  const { modul, from = '', to = '', ulp = '' } = tanya;
  return useQuery({
    queryKey: [...QK_POIN.papan, modul, from, to, ulp],
    queryFn: () => peringkatApi.papan(tanya),
    enabled: useTerhubung(),
  });
}

/** The app shows no more entries than these, and says so. */
export const BATAS_ENTRI = 500;

export function useRincianPoin(tanya: TanyaRincian) {
  const { modul, userId = '', ulpPetugas = '', from = '', to = '' } = tanya;
  return useQuery({
    queryKey: [...QK_POIN.laporan, modul, userId, ulpPetugas, from, to, BATAS_ENTRI],
    queryFn: () => peringkatApi.laporan({ ...tanya, limit: BATAS_ENTRI }),
    enabled: userId !== '' || ulpPetugas !== '',
  });
}

const KUNCI_MODUL = 'dorirur.peringkat.modul';

const uraiModul = (teks: string | null) => MODUL_PAPAN.find(({ key }) => key === teks)?.key ?? null;

/** The board of the last visit, as far as the role may see it. */
export function useModulPapan(role: string | undefined): {
  modul: OpsiModul;
  terlihat: readonly OpsiModul[];
  pilih: (key: ModulPapan) => void;
} {
  const { nilai: dipilih, simpan } = useSetelan(KUNCI_MODUL, uraiModul);
  const terlihat = modulTerlihat(role);
  return {
    modul: terlihat.find(({ key }) => key === dipilih) ?? terlihat[0]!,
    terlihat,
    pilih: simpan,
  };
}
