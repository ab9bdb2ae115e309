import { urlFotoEvidenGardu } from '@/features/gardu/foto';
import type { GarduEviden } from '@/features/gardu/rekaman';

import { LEBAR_FOTO_BARIS } from '../aturan';
import { DaftarAntrean } from '../bagian/daftar/DaftarAntrean';
import { BelumTermuat, KosongSaring, PesanDaftar } from '../bagian/daftar/Kosong';
import { BarisInspeksi } from '../inspeksi/BarisInspeksi';
import type { useTabUkur } from './use-tab-ukur';

interface DaftarUkurProps {
  tab: ReturnType<typeof useTabUkur>;
  eviden: ReadonlyMap<string, readonly GarduEviden[]>;
}

/** The substations to measure, or why there are none. */
export function DaftarUkur({ tab, eviden }: DaftarUkurProps) {
  const { items, disaring, terjawab, memuat, muatUlang } = tab;
  if (items.length > 0) {
    return (
      <DaftarAntrean
        items={items}
        baris={(item, letak) => (
          <BarisInspeksi
            key={item.kunci}
            item={item}
            {...letak}
            foto={urlFotoEvidenGardu(item.id, eviden.get(item.id), LEBAR_FOTO_BARIS)}
          />
        )}
      />
    );
  }
  if (disaring) return <KosongSaring teks="Tidak ada gardu yang perlu diukur di penyulang yang dipilih." />;
  if (terjawab) return <PesanDaftar teks="Belum ada gardu yang perlu diukur ulang." />;
  return <BelumTermuat apa="Daftar gardu" memuat={memuat} onCobaLagi={muatUlang} />;
}
