import { LayarInspeksiPenyulang } from '@/features/inspeksi-rutin/layar/LayarInspeksiPenyulang';

export default function InspeksiTier2Route() {
  return <LayarInspeksiPenyulang tier={2} />;
}
