import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  formatRangeLabel,
  PERIOD_OPTIONS,
  periodRange,
  ringkasRentang,
  type PeriodKey,
  type PeriodOption,
  type RentangHari,
} from '@/shared/dashboard/periode';
import { pasangGrid } from '@/shared/dashboard/seksi';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { RangeCalendar } from './RangeCalendar';

interface Isi {
  period: PeriodKey;
  customRange: RentangHari;
  onPeriodChange: (key: PeriodKey) => void;
  onCustomRangeChange: (rentang: RentangHari) => void;
  title?: string;
  /** A remark under the calendar. */
  note?: ReactNode;
  /** Only these presets. */
  opsi?: readonly PeriodKey[];
}

const UBIN_SEBARIS = 3;

/** The presets and a calendar. It reports each choice, and leaves it to its owner whether that closes it. */
export function PeriodSheet({ visible, onClose, ...isi }: Isi & { visible: boolean; onClose: () => void }) {
  return (
    <BottomSheet visible={visible} onClose={onClose} dragToClose="anywhere">
      <IsiLembar {...isi} />
    </BottomSheet>
  );
}

/** A bold run inside the note. */
export function PeriodSheetNoteStrong({ children }: { children: ReactNode }) {
  return <Text style={gayaLembar(useWarna()).tebal}>{children}</Text>;
}

function IsiLembar({ period, customRange, onPeriodChange, onCustomRangeChange, title = 'Periode', note, opsi }: Isi) {
  const gaya = gayaLembar(useWarna());
  const { from, to } = periodRange(period, customRange);
  const preset = PERIOD_OPTIONS.filter(({ key }) => opsi?.includes(key) ?? true);
  return (
    <SheetScrollView contentContainerStyle={gaya.isi}>
      <KepalaLembar
        judul={title}
        keterangan={from && to ? formatRangeLabel({ from, to }) : 'Semua data, tanpa batas tanggal'}
        style={gaya.kepala}
      />

      <View style={gaya.kisi}>
        {pasangGrid(preset, UBIN_SEBARIS).map((baris) => (
          <View key={baris[0]!.key} style={gaya.baris}>
            {Array.from({ length: UBIN_SEBARIS }, (_, index) => baris[index]).map((satu, index) => (
              <View key={index} style={gaya.sel}>
                {satu && <Ubin opsi={satu} terpilih={satu.key === period} onPress={() => onPeriodChange(satu.key)} />}
              </View>
            ))}
          </View>
        ))}
      </View>

      <View style={gaya.bagian}>
        <Text variant="label" warna="sekunder">
          Atau pilih tanggal
        </Text>
        {period === 'CUSTOM' && <Lencana label="Aktif" nada="aksen" />}
      </View>
      <RangeCalendar {...customRange} onChange={(from, to) => onCustomRangeChange({ from, to })} />
      {note ? <Text variant="keterangan">{note}</Text> : null}
    </SheetScrollView>
  );
}

/** A range breaks behind its dash, never within a date. */
const tanggalUtuh = (rentang: string) => rentang.replace(/(\w) (?=\w)/g, '$1\u00A0');

function Ubin({ opsi, terpilih, onPress }: { opsi: PeriodOption; terpilih: boolean; onPress: () => void }) {
  const palet = useWarna();
  const gaya = gayaLembar(palet);
  const rentang = ringkasRentang(periodRange(opsi.key));
  return (
    <Sentuh
      aria-label={`${opsi.label}, ${rentang}`}
      aria-selected={terpilih}
      onPress={onPress}
      style={[gaya.ubin, terpilih && gaya.terpilih]}
    >
      <Text variant="label" warna={terpilih ? 'aksen' : 'teks'} style={[gaya.label, terpilih && gaya.tebal]}>
        {opsi.label}
      </Text>
      <Text variant="keterangan" style={[gaya.rentang, terpilih && { color: palet.biru[700] }]}>
        {tanggalUtuh(rentang)}
      </Text>
    </Sentuh>
  );
}

const gayaLembar = buatGaya((palet) =>
  StyleSheet.create({
    isi: { gap: spacing.lg, paddingHorizontal: spacing.xl },
    kepala: { paddingHorizontal: 0, paddingBottom: 0 },
    kisi: { gap: spacing.sm },
    baris: { flexDirection: 'row', gap: spacing.sm },
    sel: { flex: 1 },
    ubin: {
      flexGrow: 1,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 2,
      paddingVertical: spacing.sm,
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
    },
    terpilih: { borderColor: palet.aksen, backgroundColor: palet.aksenTint },
    label: { fontSize: 12.5, textAlign: 'center' },
    rentang: { fontSize: 11, lineHeight: 15, textAlign: 'center' },
    tebal: { fontWeight: '700' },
    bagian: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 22 },
  }),
);
