import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import CirclePlus from 'lucide-react-native/icons/circle-plus';
import PencilLine from 'lucide-react-native/icons/pencil-line';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { formatTanggalId } from '@/shared/ui/format-tanggal';
import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaTema, warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { jamLokal } from '@/shared/util/hari';
import { gabungTeks } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';

import { TANPA_NILAI, uraikanEntri, waktuEntri, type PerubahanKolom } from '../../aturan/riwayat';
import type { GarduHistoryEntry } from '../../rekaman-riwayat';
import { FotoEntri } from './FotoEntri';

interface RiwayatItemProps {
  entry: GarduHistoryEntry;
  /** The next older entry. */
  prev: GarduHistoryEntry | undefined;
  open: boolean;
  onToggle: () => void;
}

/** By the phone's own clock. */
function teksWaktu(waktu: string | null): string {
  const saat = toInstant(waktu ?? '');
  return gabungTeks(', ', [formatTanggalId(saat), jamLokal(saat)]);
}

export function RiwayatItem({ entry, prev, open, onToggle }: RiwayatItemProps) {
  const palet = useWarna();
  const gaya = gayaEntri(palet);
  const uraian = uraikanEntri(entry, prev);
  const { dibuat, ringkasan, pelaku, bisaDibuka, utama, sistem, idUsulan } = uraian;
  const color = dibuat ? palet.hijau[600] : palet.aksen;
  const Icon = dibuat ? CirclePlus : PencilLine;
  return (
    <View style={gaya.entri}>
      <View style={gaya.rel}>
        <View style={[gaya.lencana, { backgroundColor: warnaTransparan(color, 0.1) }]}>
          <Icon size={11} color={color} />
        </View>
        {prev && <View style={gaya.tali} />}
      </View>
      <View style={[gaya.penuh, prev && gaya.berjarak]}>
        <Sentuh aria-expanded={open} disabled={!bisaDibuka} gayaMati={gaya.utuh} onPress={onToggle} style={gaya.kepala}>
          <View style={gaya.baris}>
            <Text variant="keterangan" style={[gaya.tebal, { color }]}>
              {dibuat ? 'Dibuat' : 'Diubah'}
            </Text>
            <Text variant="keterangan" numberOfLines={1} style={gaya.waktu}>
              {teksWaktu(waktuEntri(entry))}
            </Text>
            {bisaDibuka && <Panah terbuka={open} />}
          </View>
          {ringkasan !== '' && (
            <Text variant="label" numberOfLines={2}>
              {ringkasan}
            </Text>
          )}
          {pelaku !== '' && (
            <Text variant="keterangan" numberOfLines={1}>
              {pelaku}
            </Text>
          )}
        </Sentuh>
        {open && bisaDibuka && (
          <View style={gaya.isi}>
            {utama.length > 0 && <KotakBeda kolom={utama} />}
            {uraian.foto.length > 0 && <FotoEntri {...uraian} />}
            {entry.note ? (
              <Text variant="keterangan" style={gaya.catatan}>
                {entry.note}
              </Text>
            ) : null}
            {sistem.length > 0 && <KolomSistem kolom={sistem} />}
            {idUsulan ? <Text warna="petunjuk" numberOfLines={1} style={gaya.idUsulan}>{`#${idUsulan}`}</Text> : null}
          </View>
        )}
      </View>
    </View>
  );
}

function Panah({ terbuka }: { terbuka: boolean }) {
  const Icon = terbuka ? ChevronDown : ChevronRight;
  return <Icon size={14} color={useWarna().pudar} />;
}

function KolomSistem({ kolom }: { kolom: readonly PerubahanKolom[] }) {
  const gaya = gayaEntri(useWarna());
  const [terbuka, setTerbuka] = useState(false);
  return (
    <View>
      <Sentuh aria-expanded={terbuka} onPress={() => setTerbuka(!terbuka)} style={[gaya.baris, gaya.saklar]}>
        <Panah terbuka={terbuka} />
        <Text variant="keterangan" numberOfLines={1}>{`${kolom.length} kolom sistem ikut diperbarui`}</Text>
      </Sentuh>
      {terbuka && <KotakBeda kolom={kolom} ringkas />}
    </View>
  );
}

function KotakBeda({ kolom, ringkas }: { kolom: readonly PerubahanKolom[]; ringkas?: boolean }) {
  return (
    <View style={gayaEntri(useWarna()).kotak}>
      {kolom.map((satu, urutan) => (
        <DiffLine key={urutan} {...satu} garis={urutan > 0} ringkas={ringkas} />
      ))}
    </View>
  );
}

interface DiffLineProps extends PerubahanKolom {
  /** Draws a line above the change. */
  garis: boolean;
  /** Cuts long values off. */
  ringkas?: boolean;
}

/** A column's old value, struck through, over its new one. */
function DiffLine({ label, sebelum, sesudah, warna, garis, ringkas }: DiffLineProps) {
  const palet = useWarna();
  const gaya = gayaEntri(palet);
  const numberOfLines = ringkas ? 2 : undefined;
  return (
    <View
      accessible
      aria-label={`${label}: dari ${sebelum} menjadi ${sesudah}`}
      style={[gaya.beda, garis && gaya.bergaris]}
    >
      <Text variant="keterangan" style={gaya.label}>
        {label}
      </Text>
      <View style={gaya.penuh}>
        <Text variant="keterangan" numberOfLines={numberOfLines} style={sebelum !== TANPA_NILAI && gaya.dicoret}>
          {sebelum}
        </Text>
        <Text
          variant="label"
          numberOfLines={numberOfLines}
          style={[gaya.tebal, !!warna && { color: teksBerwarnaTema(warna, palet.gelap) }]}
        >
          {sesudah}
        </Text>
      </View>
    </View>
  );
}

const gayaEntri = buatGaya((palet) =>
  StyleSheet.create({
    entri: { flexDirection: 'row', gap: 10 },
    rel: { width: 18, alignItems: 'center' },
    lencana: { width: 18, height: 18, alignItems: 'center', justifyContent: 'center', borderRadius: radius.full },
    tali: { flex: 1, width: 1.5, backgroundColor: palet.garis },
    penuh: { flex: 1 },
    berjarak: { paddingBottom: spacing['2xl'] },
    utuh: { opacity: 1 },
    kepala: { gap: 2 },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    tebal: { fontWeight: '700' },
    waktu: { flex: 1, textAlign: 'right', fontVariant: ['tabular-nums'] },
    isi: { gap: spacing.lg, marginTop: 10 },
    catatan: {
      paddingLeft: spacing.md,
      borderLeftWidth: 2,
      borderLeftColor: palet.kuning[300],
      color: palet.kuning[900],
    },
    saklar: { minHeight: 32 },
    idUsulan: { fontFamily: 'monospace', fontSize: fontSize.badge },
    kotak: { paddingHorizontal: 10, borderRadius: radius.md, backgroundColor: palet.permukaanMuda },
    beda: { flexDirection: 'row', gap: spacing.md, paddingVertical: spacing.md },
    bergaris: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palet.garisKartu },
    label: { width: 96, fontWeight: '600' },
    dicoret: { textDecorationLine: 'line-through' },
  }),
);
