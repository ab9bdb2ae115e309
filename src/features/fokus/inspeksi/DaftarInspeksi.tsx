import { ActivityIndicator, StyleSheet } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { urlFotoEvidenGardu } from '../../gardu/foto';
import { LEBAR_FOTO_BARIS } from '../aturan';
import { DaftarAntrean } from '../bagian/daftar/DaftarAntrean';
import { Kosong, KosongSaring, PesanDaftar } from '../bagian/daftar/Kosong';
import { BarisInspeksi } from './BarisInspeksi';
import type { useAntreanInspeksi } from './use-antrean';
import type { useTabInspeksi } from './use-tab-inspeksi';

interface DaftarInspeksiProps {
  antrean: ReturnType<typeof useAntreanInspeksi>;
  tab: ReturnType<typeof useTabInspeksi>;
  sorot: string | null;
  onTekan: (kunci: string) => void;
}

/** The rows of the inspection queue, or why there are none. */
export function DaftarInspeksi({ antrean, tab, sorot, onTekan }: DaftarInspeksiProps) {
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
          disorot={item.kunci === sorot}
          onTekan={onTekan}
        />
      )}
    />
  );
}

function TanpaBaris({ antrean, tab }: Pick<DaftarInspeksiProps, 'antrean' | 'tab'>) {
  const { aksen } = useWarna();
  const { items, terjawab, sinkron, memuat, muatUlang } = antrean;
  if (tab.items.length > 0) {
    return <PesanDaftar teks="Tidak ada yang lewat jatuh tempo. Yang belum pernah diperiksa ada di pilihan di atas." />;
  }
  if (items.length > 0) return <KosongSaring intip teks="Tidak ada yang perlu diinspeksi di penyulang yang dipilih." />;
  if (terjawab) {
    return (
      <Kosong
        judul="Tidak ada inspeksi"
        isi="Semua segmen dan gardu masih dalam jadwalnya."
        sinkron={sinkron || null}
        memuat={memuat}
        onPeriksa={() => void muatUlang()}
      />
    );
  }
  if (memuat) return <ActivityIndicator color={aksen} style={gaya.memuat} />;
  return (
    <PesanDaftar teks="Daftar inspeksi belum pernah dimuat di HP ini. Cari tempat yang ada sinyal.">
      <Tombol rupa="polos" label="Coba lagi" onPress={muatUlang} />
    </PesanDaftar>
  );
}

const gaya = StyleSheet.create({ memuat: { marginTop: spacing['3xl'] } });
