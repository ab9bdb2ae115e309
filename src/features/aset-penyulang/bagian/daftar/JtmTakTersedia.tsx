import WifiOff from 'lucide-react-native/icons/wifi-off';
import type { StyleProp, ViewStyle } from 'react-native';

import type { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import { useTerhubung } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';

interface Props {
  jtm: ReturnType<typeof useAsetJtmLines>;
  style?: StyleProp<ViewStyle>;
}

/** Without the lines every segment counts as not drawn, which may be wrong. */
export function JtmTakTersedia({ jtm: { lines, isLoading, error, disimpan }, style }: Props) {
  const terhubung = useTerhubung();
  // There may be a network, and still no way to ask the server.
  const takTerbaca = !terhubung || error !== null || disimpan === null;
  if (isLoading || lines.length > 0 || !takTerbaca) return null;
  return (
    <KotakPesan
      nada="pending"
      Icon={WifiOff}
      pesan={
        terhubung
          ? 'Data aset JTM gagal dimuat — angka pemetaan di layar ini belum bisa dipercaya. Tap Sync untuk mencoba lagi.'
          : 'Data aset JTM belum tersimpan di perangkat ini — angka pemetaan belum bisa dipercaya. Hubungkan internet lalu tap Sync.'
      }
      style={style}
    />
  );
}
