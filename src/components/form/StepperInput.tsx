import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type KeyboardTypeOptions, type StyleProp, type TextStyle } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { hapticLight } from '@/shared/ui/haptics';
import { perkiraanLebar, useSkalaHuruf } from '@/shared/ui/huruf';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { TextInput } from '@/shared/ui/TextInput';
import { TombolIkon } from '@/shared/ui/Tombol';
import { bacaAngka, fmtTetap } from '@/shared/util/angka';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

const JEDA_TAHAN_MS = 400;
const JEDA_ULANG_MS = 80;
/** Whoever holds a button for so long watches the number run. */
const SENGAJA_MS = 2000;

const HURUF_TERBESAR = 15;
const HURUF_TERKECIL = 8;

export interface AturanLangkah {
  step?: number;
  /** Bounds for the buttons, which a form that caps the number has to name. What is typed is passed on as it is. */
  min?: number;
  max?: number;
  /** The value that either button puts into an empty field, such as the usual reading. */
  startFrom?: number;
  desimal?: number;
  /** The buttons write a decimal comma. */
  koma?: boolean;
}

export interface StepperInputProps extends AturanLangkah {
  /** As typed: it may be empty, or no number. */
  value: string;
  onChangeText: (teks: string) => void;
  unit?: string;
  placeholder?: string;
  keyboardType?: KeyboardTypeOptions;
  disabled?: boolean;
  inputStyle?: StyleProp<TextStyle>;
  'aria-label'?: string;
  /** What the buttons are called, where "Kurangi" and "Tambah" alone would not tell what they change. */
  labelKurangi?: string;
  labelTambah?: string;
}

/** The text after one step up (1) or down (-1). Null when that changes nothing. */
export function langkahDari(teks: string, arah: number, aturan: AturanLangkah): string | null {
  const { step = 1, min = 0, max = 99999, startFrom, desimal = 2, koma } = aturan;
  const lama = bacaAngka(teks);
  const dariAwal = lama === null && startFrom !== undefined;
  const tujuan = Number(fmtTetap(dariAwal ? startFrom : (lama ?? 0) + arah * step, desimal));
  const baru = Number.isFinite(tujuan) ? Math.min(max, Math.max(min, tujuan)) : min;
  if (!dariAwal && baru === (lama ?? 0)) return null;
  return String(baru).replace('.', koma ? ',' : '.');
}

/** A number between a minus and a plus button, which repeat while they are held. */
export function StepperInput(props: StepperInputProps) {
  const {
    value,
    onChangeText,
    unit,
    startFrom,
    disabled,
    keyboardType = 'decimal-pad',
    inputStyle,
    labelKurangi = 'Kurangi',
    labelTambah = 'Tambah',
  } = props;
  const palet = useWarna();
  const gaya = gayaStepper(palet);
  const [fokus, setFokus] = useState(false);
  // Android would write the last digits of a number that is wider than its field into a second line. The space is for the cursor.
  const [lebar, setLebar] = useState(Infinity);
  const hurufMuat = lebar / useSkalaHuruf() / perkiraanLebar(`${value} `, 1);
  const fontSize = Math.max(HURUF_TERKECIL, Math.min(HURUF_TERBESAR, hurufMuat));

  const tahan = useTahan({
    value,
    onChange: onChangeText,
    berikut: (teks, arah) => (disabled ? null : langkahDari(teks, arah, props)),
  });
  // Several of them stand in one form, and their buttons all have the same names.
  const tombol = { nada: 'aksen', ukuranIkon: 18, disabled, accessibilityHint: props['aria-label'] } as const;
  return (
    <View style={gaya.stepper}>
      <View style={gaya.bingkai} />
      <TombolIkon {...tombol} label={labelKurangi} Icon={Minus} {...tahan(-1)} />
      <TextInput
        aria-label={props['aria-label']}
        value={value}
        onChangeText={onChangeText}
        editable={!disabled}
        keyboardType={keyboardType}
        // Android would select the text once more when the field changes its width, and the next digit would replace it all.
        selectTextOnFocus={!fokus}
        onFocus={() => setFokus(true)}
        onBlur={() => setFokus(false)}
        onLayout={({ nativeEvent }) => setLebar(nativeEvent.layout.width)}
        placeholder={props.placeholder ?? String(startFrom ?? 0)}
        placeholderTextColor={palet.petunjuk}
        style={[gaya.masukan, { fontSize }, inputStyle]}
      />
      {unit ? (
        <Text variant="keterangan" numberOfLines={1} style={gaya.satuan}>
          {unit}
        </Text>
      ) : null}
      <TombolIkon {...tombol} label={labelTambah} Icon={Plus} {...tahan(1)} />
    </View>
  );
}

interface OpsiTahan {
  value: string;
  onChange: (nilai: string) => void;
  /** The value after one step up (1) or down (-1). Null when that changes nothing, which ends the repetition. */
  berikut: (nilai: string, arah: 1 | -1) => string | null;
  jedaUlangMs?: number;
}

/**
 * Gives the handlers of a button that steps at a tap, and at each interval while it is held. A touch that becomes a scroll through
 * the form changes nothing, or it would change a reading unseen: what a resting finger has stepped by then is taken back. After a long
 * hold it stays, because a glove hardly keeps still for so long, and the form scrolls at a few millimetres.
 */
export function useTahan({ value, onChange, berikut, jedaUlangMs = JEDA_ULANG_MS }: OpsiTahan) {
  // The steps of one hold build on each other, also when a slow phone hasn't drawn the last one yet.
  const terakhir = useRef(value);
  useLayoutEffect(() => {
    terakhir.current = value;
  }, [value]);
  const ubah = useFungsiStabil((nilai: string) => {
    terakhir.current = nilai;
    onChange(nilai);
  });
  const langkah = useFungsiStabil((arah: 1 | -1) => {
    const nilai = berikut(terakhir.current, arah);
    if (nilai !== null) ubah(nilai);
    return nilai !== null;
  });

  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const ditahan = useRef<{ sebelum: string; sejak: number } | null>(null);
  const berhenti = useFungsiStabil(() => clearTimeout(timer.current));
  useEffect(() => berhenti, [berhenti]);

  function ulangi(arah: 1 | -1): void {
    if (langkah(arah)) timer.current = setTimeout(() => ulangi(arah), jedaUlangMs);
  }

  function kembalikan(): void {
    berhenti();
    const { sebelum = terakhir.current, sejak = 0 } = ditahan.current ?? {};
    if (sebelum !== terakhir.current && performance.now() - sejak < SENGAJA_MS) ubah(sebelum);
  }

  return (arah: 1 | -1) => ({
    // In a browser a quick scroll begins and ends without `onPressIn`, and would take back what an earlier touch has stepped.
    onTouchStart() {
      ditahan.current = null;
    },
    onPressIn() {
      berhenti();
      ditahan.current = null;
      timer.current = setTimeout(() => {
        ditahan.current = { sebelum: terakhir.current, sejak: performance.now() };
        hapticLight();
        ulangi(arah);
      }, JEDA_TAHAN_MS);
    },
    onPressOut: berhenti,
    onPress() {
      berhenti();
      if (ditahan.current === null) {
        hapticLight();
        langkah(arah);
      }
      ditahan.current = null;
    },
    // The form has begun to scroll under the finger. Android tells it by the first, a browser by the second.
    onTouchCancel: kembalikan,
    onPointerCancel: kembalikan,
  });
}

const gayaStepper = buatGaya((palet) =>
  StyleSheet.create({
    stepper: { flexDirection: 'row' },
    // The visible frame is less tall than the buttons' touch areas.
    bingkai: { ...StyleSheet.absoluteFill, top: 4, bottom: 4, borderRadius: 10, backgroundColor: palet.garisHalus },
    masukan: {
      flex: 1,
      minWidth: 0,
      padding: 0,
      zIndex: 1,
      textAlign: 'center',
      fontWeight: '700',
      fontVariant: ['tabular-nums'],
      color: palet.teks,
      borderRadius: 10,
      outlineColor: palet.aksen,
      outlineOffset: -5,
    },
    satuan: { alignSelf: 'center' },
  }),
);
