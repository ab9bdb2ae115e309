import { StyleSheet, View } from 'react-native';

import { spacing } from '@/shared/ui/token';

import { DaftarAntrean } from '../bagian/daftar/DaftarAntrean';
import { BelumTermuat, KabarBelumTermuat, Kosong, KosongSaring } from '../bagian/daftar/Kosong';
import { BarisEksekutor } from './BarisEksekutor';
import type { useAntreanEksekutor } from './use-antrean';
import type { useTabTugas } from './use-tab-tugas';

interface DaftarTugasProps {
  antrean: ReturnType<typeof useAntreanEksekutor>;
  tab: ReturnType<typeof useTabTugas>;
  hariIni: string;
}

/** The rows of the executor's queue, or why there are none. */
export function DaftarTugas({ antrean, tab, hariIni }: DaftarTugasProps) {
  const { terjawab, kotakTerjawab, galat, sinkron, memuat, muatUlang } = antrean;
  if (antrean.baris.length > 0) {
    return (
      <View style={gaya.kolom}>
        {!kotakTerjawab && <KabarBelumTermuat apa="Daftar tugas" memuat={memuat} onCobaLagi={muatUlang} />}
        {tab.daftar.length > 0 ? (
          <DaftarAntrean
            key={tab.kunci}
            items={tab.daftar}
            baris={(baris, letak) => (
              <BarisEksekutor key={baris.kunci} baris={baris} hariIni={hariIni} {...letak} satuJenis={tab.satuJenis} />
            )}
          />
        ) : (
          <KosongSaring teks="Tidak ada tugas di penyulang yang dipilih." />
        )}
      </View>
    );
  }
  if (terjawab) {
    return (
      <Kosong
        judul="Tidak ada tugas"
        isi="Semua sudah dikerjakan. Tugas baru akan muncul di sini."
        sinkron={sinkron}
        memuat={memuat}
        onPeriksa={muatUlang}
      />
    );
  }
  return <BelumTermuat apa="Daftar tugas" memuat={memuat} galat={galat} onCobaLagi={muatUlang} />;
}

const gaya = StyleSheet.create({
  kolom: { gap: spacing.md },
});
