import { LayarInspeksiPenyulang } from '@/features/inspeksi-rutin/layar/LayarInspeksiPenyulang';

export default function InspeksiTier2Screen() {
  return <LayarInspeksiPenyulang tier={2} />;
}
