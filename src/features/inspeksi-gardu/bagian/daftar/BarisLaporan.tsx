import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { LABEL_TINGKAT } from '@/features/inspeksi-rutin/aturan/ukur';
import { warnaTingkat } from '@/features/inspeksi-rutin/warna';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { bukaInspeksi } from '../../alamat';
import type { BarisAntrean } from '../../aturan/antrean';
import { ringkasStatusKomponen, teksBuktiHadir } from '../../aturan/laporan';
import { LABEL_STATUS, statusBaris } from '../../daftar';
import { WARNA_STATUS } from '../../warna';

function teksStatus(r: BarisAntrean): string {
  const status = statusBaris(r);
  if (status !== 'TEMUAN') return LABEL_STATUS[status];
  return r.jumlahTemuan > 0 ? `${r.jumlahTemuan} temuan` : 'Ada temuan';
}

/** One inspection of the list. A tap opens it. */
export const BarisLaporan = memo(function BarisLaporan({ r }: { r: BarisAntrean }) {
  const { gelap, pudar } = useWarna();
  const dibatalkan = r.status === 'DIBATALKAN';
  const komponen = dibatalkan ? null : ringkasStatusKomponen(r.komponen);
  return (
    <View style={dibatalkan && gaya.dibatalkan}>
      <KerangkaBaris onPress={() => bukaInspeksi(r.id)}>
        <LajurBaris kanan={<ChevronRight size={16} color={pudar} />}>
          <JudulBaris lanjutan={r.penyulang}>{r.kodeGardu}</JudulBaris>
          <View style={gaya.status}>
            <TeksStatus label={teksStatus(r)} warna={WARNA_STATUS[statusBaris(r)]} />
            {!dibatalkan && r.tingkatTerburuk && (
              <TeksStatus label={LABEL_TINGKAT[r.tingkatTerburuk]} warna={warnaTingkat(r.tingkatTerburuk, gelap)} />
            )}
            {komponen && (
              <View style={gaya.sisa}>
                <TeksKecil>{komponen}</TeksKecil>
              </View>
            )}
          </View>
          <LajurBaris kanan={<TandaKirim r={r} />}>
            <TeksKecil>{gabungTeks(' · ', [r.petugas, teksBuktiHadir(r.buktiHadir, r.jarakGarduM)])}</TeksKecil>
          </LajurBaris>
        </LajurBaris>
      </KerangkaBaris>
    </View>
  );
});

/** How far the inspection is on its way, or its number. */
function TandaKirim({ r }: { r: BarisAntrean }) {
  const { merah, kuning } = useWarna();
  if (r.kirim?.keadaan === 'gagal') return <Text style={[gaya.kode, { color: merah[700] }]}>Gagal terkirim</Text>;
  if (r.lokal) return <Text style={[gaya.kode, { color: kuning[700] }]}>Menunggu kirim</Text>;
  return (
    <Text warna="redup" style={gaya.kode}>
      {r.idLaporan}
    </Text>
  );
}

const gaya = StyleSheet.create({
  dibatalkan: { opacity: 0.6 },
  status: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  sisa: { flex: 1 },
  kode: { fontSize: fontSize.hint, lineHeight: 16, fontVariant: ['tabular-nums'] },
});
