import { ActivityIndicator, StyleSheet } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { DaftarAntrean } from '../bagian/daftar/DaftarAntrean';
import { Kosong, KosongSaring, PesanDaftar } from '../bagian/daftar/Kosong';
import { BarisEksekutor } from './BarisEksekutor';
import type { useAntreanEksekutor } from './use-antrean';
import type { useTabTugas } from './use-tab-tugas';

interface DaftarTugasProps {
  antrean: ReturnType<typeof useAntreanEksekutor>;
  tab: ReturnType<typeof useTabTugas>;
  hariIni: string;
  sorot: string | null;
  onTekan: (kunci: string) => void;
}

/** The rows of the executor's queue, or why there are none. */
export function DaftarTugas({ antrean, tab, hariIni, sorot, onTekan }: DaftarTugasProps) {
  const { aksen } = useWarna();
  const { terjawab, galat, sinkron, memuat, muatUlang } = antrean;
  if (tab.daftar.length > 0) {
    return (
      <DaftarAntrean
        key={tab.kunci}
        items={tab.daftar}
        baris={(baris, letak) => (
          <BarisEksekutor
            key={baris.kunci}
            {...{ baris, hariIni, onTekan, ...letak }}
            satuJenis={tab.satuJenis}
            disorot={baris.kunci === sorot}
          />
        )}
      />
    );
  }
  if (antrean.baris.length > 0) return <KosongSaring intip teks="Tidak ada tugas di penyulang yang dipilih." />;
  if (terjawab) {
    return (
      <Kosong
        judul="Tidak ada tugas"
        isi="Semua sudah dikerjakan. Tugas baru muncul di sini."
        {...{ sinkron, memuat }}
        onPeriksa={muatUlang}
      />
    );
  }
  if (memuat) return <ActivityIndicator color={aksen} style={gaya.memuat} />;
  return (
    <PesanDaftar teks={galat ?? 'Daftar tugas belum pernah dimuat di HP ini. Cari tempat yang ada sinyal.'}>
      <Tombol rupa="polos" label="Coba lagi" onPress={muatUlang} />
    </PesanDaftar>
  );
}

const gaya = StyleSheet.create({ memuat: { marginTop: spacing['3xl'] } });
