import FileSearch from 'lucide-react-native/icons/file-search';

import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';

/** Says why a part of a feeder's patrols has nothing to show. */
export function Kosong({ judul, keterangan }: { judul: string; keterangan: string }) {
  return <KeadaanKosong Icon={FileSearch} nada="aksen" judul={judul} pesan={keterangan} />;
}

export function CatatanTerpotong() {
  return <Text variant="keterangan">Daftar dipotong server — persempit periode untuk melihat semuanya.</Text>;
}
