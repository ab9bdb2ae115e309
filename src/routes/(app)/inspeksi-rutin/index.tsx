import { useLocalSearchParams } from 'expo-router';

import { tujuanDariTautan } from '@/features/inspeksi-rutin/aturan/beranda';
import { LayarInspeksiPenyulang } from '@/features/inspeksi-rutin/layar/LayarInspeksiPenyulang';

export default function InspeksiRutinScreen() {
  return <LayarInspeksiPenyulang tier={1} tujuan={tujuanDariTautan(useLocalSearchParams())} />;
}
