import { ActivityIndicator } from 'react-native';

import { useWarna } from '@/shared/ui/tema';

import { urlFotoEvidenGardu } from '../../gardu/foto';
import type { GarduEviden } from '../../gardu/rekaman';
import { LEBAR_FOTO_BARIS } from '../aturan';
import { DaftarAntrean } from '../bagian/daftar/DaftarAntrean';
import { KosongSaring, PesanDaftar } from '../bagian/daftar/Kosong';
import { BarisInspeksi } from '../inspeksi/BarisInspeksi';
import type { useTabUkur } from './use-tab-ukur';

interface DaftarUkurProps {
  tab: ReturnType<typeof useTabUkur>;
  eviden: ReadonlyMap<string, readonly GarduEviden[]>;
  sorot: string | null;
  onTekan: (kunci: string) => void;
}

/** The substations to measure, or why there are none. */
export function DaftarUkur({ tab, eviden, sorot, onTekan }: DaftarUkurProps) {
  const { aksen } = useWarna();
  const { items, disaring, terjawab, memuat } = tab;
  if (items.length > 0) {
    return (
      <DaftarAntrean
        items={items}
        baris={(item, letak) => (
          <BarisInspeksi
            key={item.kunci}
            {...{ item, onTekan, ...letak }}
            foto={urlFotoEvidenGardu(item.id, eviden.get(item.id), LEBAR_FOTO_BARIS)}
            disorot={item.kunci === sorot}
          />
        )}
      />
    );
  }
  if (disaring) return <KosongSaring intip teks="Tidak ada gardu yang perlu diukur di penyulang yang dipilih." />;
  if (terjawab) return <PesanDaftar teks="Belum ada gardu yang perlu diukur ulang." />;
  if (memuat) return <ActivityIndicator color={aksen} />;
  return <PesanDaftar teks="Daftar gardu butuh sinyal." />;
}
