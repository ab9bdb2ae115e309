import { StackInspeksiGardu } from '@/features/inspeksi-gardu/bagian/StackInspeksiGardu';

export default function InspeksiGarduLaporanLayout() {
  return <StackInspeksiGardu />;
}
