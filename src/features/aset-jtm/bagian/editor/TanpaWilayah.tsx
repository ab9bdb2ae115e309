import { cobaLagi } from '@/shared/ui/coba-lagi';

import { useWilayahTulisJtm } from '../../data/segmen';
import { Peringatan, Tautan } from './kendali';

/** Says why no pole can be saved. */
export function TanpaWilayah() {
  const { isFetching, isSuccess, refetch } = useWilayahTulisJtm();
  if (isFetching) return null;
  if (isSuccess) return <Peringatan merah teks="Tidak ada ULP yang Anda kelola." />;
  return <Tautan label="Wilayah Anda belum termuat — coba lagi" nada="bahaya" onPress={() => cobaLagi(refetch)} />;
}
