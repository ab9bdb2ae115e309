import { urlFotoEvidenGardu } from '@/features/gardu/foto';

import { LEBAR_FOTO_BARIS } from '../aturan';
import { DaftarAntrean } from '../bagian/daftar/DaftarAntrean';
import { BelumTermuat, Kosong, KosongSaring, PesanDaftar } from '../bagian/daftar/Kosong';
import { BarisInspeksi } from './BarisInspeksi';
import type { useAntreanInspeksi } from './use-antrean';
import type { useTabInspeksi } from './use-tab-inspeksi';

interface DaftarInspeksiProps {
  antrean: ReturnType<typeof useAntreanInspeksi>;
  tab: ReturnType<typeof useTabInspeksi>;
}

/** The rows of the inspection queue, or why there are none. */
export function DaftarInspeksi({ antrean, tab }: DaftarInspeksiProps) {
  if (tab.daftar.length === 0) return <TanpaBaris antrean={antrean} tab={tab} />;
  return (
    <DaftarAntrean
      key={tab.kunci}
      items={tab.daftar}
      baris={(item, letak) => (
        <BarisInspeksi
          key={item.kunci}
          {...letak}
          item={item}
          foto={item.ruteDetail ? urlFotoEvidenGardu(item.id, antrean.eviden.get(item.id), LEBAR_FOTO_BARIS) : null}
        />
      )}
    />
  );
}

function TanpaBaris({ antrean, tab }: DaftarInspeksiProps) {
  const { items, bertugas, terjawab, sinkron, memuat, muatUlang } = antrean;
  if (tab.items.length > 0) {
    return <PesanDaftar teks="Tidak ada yang lewat jatuh tempo. Yang belum pernah diperiksa ada di pilihan di atas." />;
  }
  if (items.length > 0) return <KosongSaring teks="Tidak ada yang perlu diinspeksi di penyulang yang dipilih." />;
  if (!bertugas) return <PesanDaftar teks="Peran Anda tidak mendapat tugas inspeksi." />;
  if (terjawab) {
    return (
      <Kosong
        judul="Tidak ada inspeksi"
        isi="Semua segmen dan gardu masih dalam jadwalnya."
        sinkron={sinkron}
        memuat={memuat}
        onPeriksa={muatUlang}
      />
    );
  }
  return <BelumTermuat apa="Daftar inspeksi" memuat={memuat} onCobaLagi={muatUlang} />;
}
