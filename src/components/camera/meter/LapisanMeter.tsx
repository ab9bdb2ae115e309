import Check from 'lucide-react-native/icons/check';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import ScanLine from 'lucide-react-native/icons/scan-line';
import { StyleSheet, View } from 'react-native';

import { METER_RANGE, type MeterKind } from '@/shared/ocr/meter';
import { METER_GUIDE } from '@/shared/ocr/meter-frame';
import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { WARNA_KAMERA } from '../warna';
import { MIN_SEPAKAT, type BacaanMeter } from './bacaan';

interface LapisanMeterProps {
  kind: MeterKind;
  bacaan: BacaanMeter;
  onReset: () => void;
}

function teksBacaan({ terkunci, tampil, sepakat }: BacaanMeter, satuan: string): string {
  if (terkunci !== null) return `${terkunci} ${satuan} · Stabil`;
  return tampil === null ? 'Membaca angka…' : `${tampil} ${satuan} · ${sepakat}/${MIN_SEPAKAT}`;
}

/** Shows where the meter's display belongs, and what is read there. */
export function LapisanMeter({ kind, bacaan, onReset }: LapisanMeterProps) {
  const { min, max, unit } = METER_RANGE[kind];
  const stabil = bacaan.terkunci !== null;
  return (
    <View style={[StyleSheet.absoluteFill, gaya.lapisan]}>
      <View style={[StyleSheet.absoluteFill, gaya.tembus]}>
        <View style={gaya.tirai} />
        <View style={gaya.tengah}>
          <View style={gaya.tirai} />
          <View style={[gaya.panduan, stabil && gaya.panduanStabil]} />
          <View style={gaya.tirai} />
        </View>
        <View style={gaya.tirai} />
      </View>

      <View style={gaya.atas}>
        <View style={gaya.sela} />
        <View style={[gaya.pil, gaya.tembus]}>
          <ScanLine size={13} color={WARNA_KAMERA.teks} />
          <Text style={gaya.petunjuk}>{`${min}-${max} ${unit} · Tap untuk fokus`}</Text>
        </View>
        <View style={[gaya.sela, gaya.tempatReset]}>
          <Sentuh onPress={onReset} style={gaya.pil}>
            <RefreshCw size={12} color={WARNA_KAMERA.teks} />
            <Text style={gaya.petunjuk}>Reset</Text>
          </Sentuh>
        </View>
      </View>

      {/* Only the final value is read out: the others change several times a second. */}
      <View
        role="status"
        aria-live={stabil ? 'polite' : 'off'}
        style={[gaya.pil, gaya.hasil, stabil && gaya.hasilStabil, gaya.tembus]}
      >
        {stabil && <Check size={18} strokeWidth={3} color={WARNA_KAMERA.teks} />}
        <Text style={gaya.nilai}>{teksBacaan(bacaan, unit)}</Text>
      </View>
    </View>
  );
}

const gaya = StyleSheet.create({
  lapisan: { alignItems: 'center', pointerEvents: 'box-none' },
  tembus: { pointerEvents: 'none' },
  tirai: { flex: 1, backgroundColor: WARNA_KAMERA.tirai },
  tengah: { flexDirection: 'row', height: `${METER_GUIDE.heightPct * 100}%` },
  panduan: {
    width: `${METER_GUIDE.widthPct * 100}%`,
    borderWidth: 3,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
    borderColor: WARNA_KAMERA.teks,
  },
  panduanStabil: { borderColor: WARNA_KAMERA.terkunci },
  pil: {
    minHeight: 26,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: 10,
    borderRadius: radius.full,
    backgroundColor: WARNA_KAMERA.pil,
  },
  // The row is placed by its lower edge, so that it stays clear of the box on a small screen too.
  atas: { position: 'absolute', left: 0, right: 0, bottom: '63%', flexDirection: 'row', pointerEvents: 'box-none' },
  // The hint stands in the middle, unless a narrow picture needs the room for the button.
  sela: { flex: 1, pointerEvents: 'box-none' },
  tempatReset: { minWidth: 84, alignItems: 'flex-end', paddingRight: spacing.lg },
  petunjuk: { fontSize: 11, fontWeight: '600', color: WARNA_KAMERA.teks },
  hasil: { position: 'absolute', top: '63.5%', paddingHorizontal: spacing.xl, paddingVertical: spacing.sm },
  hasilStabil: { backgroundColor: WARNA_KAMERA.pilTerkunci },
  nilai: { fontSize: 18, fontWeight: '800', fontVariant: ['tabular-nums'], color: WARNA_KAMERA.teks },
});
