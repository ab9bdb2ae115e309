import Briefcase from 'lucide-react-native/icons/briefcase';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useMemo } from 'react';

import { cobaLagi } from '@/shared/ui/coba-lagi';

import { layerAktif } from '../lapisan/aset/opsi';
import { tombolLapisan, tombolLokasi } from '../peta/KapsulKontrolPeta';
import type { ItemKapsul } from '../peta/KapsulPeta';
import type { KontrolPeta } from '../peta/kontrol';
import type { LembarLapisan } from '../peta/LembarLapisanBeranda';
import { pintasanPeta } from '../peta/PintasanPeta';
import type { PilihanFilter } from './filter';

interface Bahan extends Pick<PilihanFilter, 'accessiblePekerjaan' | 'layerPekerjaan'> {
  kontrol: KontrolPeta;
  menyegarkan: boolean;
  /** Functions that keep their identity. */
  segarkan: () => void;
  bukaLembar: (lembar: LembarLapisan) => void;
}

/** The full home's map buttons, as the bottom bar takes them. They keep their identity while they look the same. */
export function useTombolPeta(bahan: Bahan) {
  const { kontrol, menyegarkan, segarkan, bukaLembar, accessiblePekerjaan, layerPekerjaan } = bahan;
  const { role, lokasiSaya, mencariLokasi } = kontrol;
  const { opsiAset, layerBoleh } = kontrol.layer;
  const itemKapsulKiri = useMemo(
    (): ItemKapsul[] => [
      {
        key: 'segarkan',
        Icon: RefreshCw,
        label: 'Segarkan data',
        onPress: () => cobaLagi(segarkan),
        memuat: menyegarkan,
      },
      ...pintasanPeta(role),
    ],
    [role, segarkan, menyegarkan],
  );
  const itemKapsulKanan = useMemo((): ItemKapsul[] => {
    const pekerjaan: ItemKapsul = {
      key: 'pekerjaan',
      Icon: Briefcase,
      label: 'Layer pekerjaan',
      badge: layerAktif(accessiblePekerjaan, layerPekerjaan).length,
      onPress: () => bukaLembar('pekerjaan'),
    };
    return [
      ...(accessiblePekerjaan.length > 0 ? [pekerjaan] : []),
      ...tombolLapisan({ opsiAset, layerBoleh }, bukaLembar),
      tombolLokasi({ lokasiSaya, mencariLokasi }),
    ];
  }, [accessiblePekerjaan, layerPekerjaan, opsiAset, layerBoleh, bukaLembar, lokasiSaya, mencariLokasi]);
  return { itemKapsulKiri, itemKapsulKanan };
}
