import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet } from 'react-native';

import { BarisItem } from '@/shared/ui/BarisItem';
import type { Ikon } from '@/shared/ui/ikon';
import { Kartu } from '@/shared/ui/Kartu';
import type { Nada } from '@/shared/ui/nada';

import type { Keadaan } from '../aturan';

const RUPA: Record<Keadaan['jenis'], { Icon: Ikon; nada: Nada }> = {
  beres: { Icon: CircleCheck, nada: 'ok' },
  menunggu: { Icon: CloudUpload, nada: 'pending' },
  gagal: { Icon: CircleAlert, nada: 'bahaya' },
  'tanpa-sinyal': { Icon: WifiOff, nada: 'netral' },
};

export function KartuKeadaan({ jenis, ...baris }: Keadaan & { onPress?: () => void }) {
  return (
    <Kartu style={gaya.kartu}>
      <BarisItem {...RUPA[jenis]} {...baris} />
    </Kartu>
  );
}

const gaya = StyleSheet.create({ kartu: { paddingHorizontal: 0, paddingVertical: 8 } });
