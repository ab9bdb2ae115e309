import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { FilterDropdown } from '@/components/daftar/FilterDropdown';
import { StatusPill } from '@/components/daftar/RekapFilterBar';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';

import { CHIP_PER_KELOMPOK, LABEL_CHIP_JENIS, type ChipJenis, type KelompokTugas } from '../../tugas/aturan';
import {
  alihDimensi,
  DIMENSI_TUGAS,
  jumlahDimensiAktif,
  lepasDimensi,
  type KunciDimensi,
  type SaringanTugas,
  type TugasTersaring,
} from '../../tugas/saringan';

const JUDUL: Record<KunciDimensi, string> = {
  up3: 'UP3',
  ulp: 'ULP',
  penyulang: 'Penyulang',
  zona: 'Zona',
  kategori: 'Kategori Temuan',
  jenisTemuan: 'Jenis Temuan',
};
const HANYA_BILA_ADA: readonly KunciDimensi[] = ['kategori', 'jenisTemuan'];

interface SaringanSheetProps {
  visible: boolean;
  onClose: () => void;
  kelompok: KelompokTugas;
  /** The kinds that this role can choose among. */
  chip: readonly ChipJenis[];
  saringan: SaringanTugas;
  hasil: TugasTersaring;
  onUbah: (saringan: SaringanTugas) => void;
}

/** The filters of the task box. Each choice takes effect at once, and the button at the foot only closes the sheet. */
export function SaringanSheet(props: SaringanSheetProps) {
  const { visible, onClose, saringan, hasil, onUbah } = props;
  const jumlah = jumlahDimensiAktif(saringan);
  // This state is the screen's: a dropdown stays open while its sheet is closed.
  const [terbuka, setTerbuka] = useState<KunciDimensi | null>(null);
  return (
    <BottomSheet visible={visible} onClose={onClose} dragToClose="grabber" maxHeightPct="88%">
      <KepalaLembar
        judul="Filter"
        keterangan={jumlah > 0 ? `${jumlah} dimensi aktif` : 'Pilih untuk mempersempit hasil'}
        ujung={
          jumlah > 0 && (
            <Tombol
              label="Reset"
              rupa="polos"
              nada="bahaya"
              ukuran="kecil"
              onPress={() => onUbah(lepasDimensi(saringan))}
            />
          )
        }
      />
      <ScrollView style={gaya.gulir} contentContainerStyle={gaya.isi} keyboardShouldPersistTaps="handled">
        <JenisPekerjaan {...props} />
        <Dimensi {...props} terbuka={terbuka} onBuka={setTerbuka} />
      </ScrollView>
      <Tombol label={`Terapkan · ${fmtAngka(hasil.daftar.length)} tugas`} onPress={onClose} style={gaya.terapkan} />
    </BottomSheet>
  );
}

function JenisPekerjaan({ kelompok, chip, saringan, hasil: { jumlahChip }, onUbah }: SaringanSheetProps) {
  const { slate } = useWarna();
  if (chip.length <= 1) return null;
  const jumlah = (satu: ChipJenis) => jumlahChip.get(satu) ?? 0;
  const semua = CHIP_PER_KELOMPOK[kelompok].reduce((total, satu) => total + jumlah(satu), 0);
  const pil = (satu: ChipJenis | null) => (
    <StatusPill
      key={satu}
      label={satu ? LABEL_CHIP_JENIS[satu] : 'Semua'}
      count={satu ? jumlah(satu) : semua}
      active={saringan.chip === satu}
      color={slate[700]}
      onPress={() => onUbah({ ...saringan, chip: satu === saringan.chip ? null : satu })}
    />
  );
  return (
    <View style={gaya.jenis}>
      <Text variant="rubrik">JENIS PEKERJAAN</Text>
      <View style={gaya.pil}>
        {pil(null)}
        {chip.map(pil)}
      </View>
    </View>
  );
}

interface DimensiProps extends SaringanSheetProps {
  terbuka: KunciDimensi | null;
  onBuka: (dimensi: KunciDimensi | null) => void;
}

function Dimensi({ saringan, hasil, onUbah, terbuka, onBuka }: DimensiProps) {
  const { aksen } = useWarna();
  return DIMENSI_TUGAS.map((dimensi) => {
    const opsi = hasil.opsi(dimensi);
    const dipilih = saringan[dimensi];
    if (HANYA_BILA_ADA.includes(dimensi) && opsi.length === 0 && dipilih.length === 0) return null;
    return (
      <FilterDropdown
        key={dimensi}
        title={JUDUL[dimensi]}
        accent={aksen}
        options={opsi}
        selected={dipilih}
        open={dimensi === terbuka}
        onToggleOpen={() => onBuka(dimensi === terbuka ? null : dimensi)}
        onToggle={(nilai) => onUbah(alihDimensi(saringan, dimensi, nilai))}
        onClear={() => onUbah({ ...saringan, [dimensi]: [] })}
      />
    );
  });
}

const gaya = StyleSheet.create({
  gulir: { flexGrow: 0, maxHeight: 460 },
  isi: { gap: spacing.md, paddingHorizontal: spacing.xl },
  jenis: { gap: spacing.md },
  pil: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  terapkan: { marginHorizontal: spacing.xl, marginTop: spacing.xl },
});
