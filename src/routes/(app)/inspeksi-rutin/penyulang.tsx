import { useLocalSearchParams } from 'expo-router';

import { RincianInspeksiPenyulangScreen } from '@/features/inspeksi-rutin/layar/RincianInspeksiPenyulangScreen';

export default function RincianInspeksiPenyulangRoute() {
  const { p } = useLocalSearchParams();
  const penyulang = typeof p === 'string' ? p.trim() : '';
  return <RincianInspeksiPenyulangScreen penyulang={penyulang || null} />;
}
