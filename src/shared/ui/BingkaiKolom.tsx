import { useState, type ComponentProps, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { buatGaya } from './gaya';
import type { Ikon } from './ikon';
import { Sentuh } from './Sentuh';
import { useWarna } from './tema';
import { Text } from './Text';
import { TextInput } from './TextInput';
import { radius, spacing, TARGET_SENTUH } from './token';

interface Bingkai {
  label?: string;
  /** What is wrong with the value. It stands under the field and colours the frame. */
  galat?: string | null;
  Icon?: Ikon;
  /** Stands in the icon's place. */
  awal?: ReactNode;
  /** Stands at the end, inside the frame: a unit, a chevron, a button. */
  ujung?: ReactNode;
  gayaKotak?: StyleProp<ViewStyle>;
  /** The style of the whole field, with its label. */
  style?: StyleProp<ViewStyle>;
}

export interface BingkaiKolomProps extends Bingkai {
  children: ReactNode;
  fokus?: boolean;
  disabled?: boolean;
  /** For a field that opens a picker instead of the keyboard. */
  onPress?: () => void;
  'aria-label'?: string;
  /** What the field holds, where its `aria-label` alone would be read out instead. */
  'aria-valuetext'?: string;
}

/** The frame of every field: its label, the box around its value, and its error. */
export function BingkaiKolom(props: BingkaiKolomProps) {
  const { label, galat, Icon, awal, ujung, gayaKotak, style, children, fokus, disabled, onPress } = props;
  const palet = useWarna();
  const gaya = gayaKolom(palet);
  const kotak = [gaya.kotak, disabled && gaya.mati, fokus && gaya.fokus, galat ? gaya.salah : null, gayaKotak];
  const isi = (
    <>
      {awal}
      {Icon && <Icon size={18} color={fokus ? palet.aksen : palet.pudar} />}
      {children}
      {ujung}
    </>
  );
  return (
    <View style={[gaya.kolom, style]}>
      {label ? (
        <Text variant="label" warna="sekunder">
          {label}
        </Text>
      ) : null}
      {onPress ? (
        <Sentuh
          aria-label={props['aria-label']}
          aria-valuetext={props['aria-valuetext']}
          disabled={disabled}
          onPress={onPress}
          style={kotak}
        >
          {isi}
        </Sentuh>
      ) : (
        <View style={kotak}>{isi}</View>
      )}
      {galat ? (
        <Text variant="keterangan" warna="bahaya" role="alert">
          {galat}
        </Text>
      ) : null}
    </View>
  );
}

type PropsMasukan = ComponentProps<typeof TextInput>;

export interface KolomIsianProps extends Bingkai, Omit<PropsMasukan, 'style'> {
  gayaTeks?: PropsMasukan['style'];
}

/** A text input in the field's frame. */
export function KolomIsian({
  label,
  galat,
  Icon,
  awal,
  ujung,
  gayaKotak,
  style,
  gayaTeks,
  ...masukan
}: KolomIsianProps) {
  const palet = useWarna();
  const gaya = gayaKolom(palet);
  const [fokus, setFokus] = useState(false);
  return (
    <BingkaiKolom
      label={label}
      galat={galat}
      Icon={Icon}
      awal={awal}
      ujung={ujung}
      gayaKotak={gayaKotak}
      style={style}
      fokus={fokus}
      disabled={masukan.editable === false}
    >
      <TextInput
        aria-label={label}
        accessibilityHint={galat ?? undefined}
        placeholderTextColor={palet.petunjuk}
        {...masukan}
        style={[gaya.masukan, Icon && gaya.diAtasIkon, masukan.multiline && gaya.banyakBaris, gayaTeks]}
        onFocus={(acara) => {
          setFokus(true);
          masukan.onFocus?.(acara);
        }}
        onBlur={(acara) => {
          setFokus(false);
          masukan.onBlur?.(acara);
        }}
      />
    </BingkaiKolom>
  );
}

/** From the frame's edge to the text behind an icon. */
const RUANG_IKON = spacing.lg + 18 + spacing.md;

const gayaKolom = buatGaya((palet) =>
  StyleSheet.create({
    kolom: { gap: spacing.sm },
    kotak: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      minHeight: TARGET_SENTUH,
      paddingHorizontal: spacing.lg,
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.kontrol,
      backgroundColor: palet.permukaan,
    },
    fokus: { borderColor: palet.aksen },
    salah: { borderColor: palet.bahaya },
    mati: { borderColor: palet.garis, backgroundColor: palet.permukaanMuda },
    masukan: {
      flex: 1,
      alignSelf: 'stretch',
      // A browser's input would otherwise push what follows it out of a narrow screen.
      minWidth: 0,
      paddingVertical: 0,
      paddingLeft: 0,
      paddingRight: 0,
      fontSize: 15,
      color: palet.teks,
      // The box is the field's frame; a browser would draw its own too.
      outlineStyle: 'solid',
      outlineWidth: 0,
    },
    // The input lies over the icon, so that a tap on the icon lands in the field.
    diAtasIkon: { marginLeft: -RUANG_IKON, paddingLeft: RUANG_IKON },
    banyakBaris: { minHeight: 88, paddingVertical: spacing.lg, textAlignVertical: 'top' },
  }),
);
