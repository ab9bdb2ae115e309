import Camera from 'lucide-react-native/icons/camera';
import { StyleSheet, type DimensionValue } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { warnaNada, type Nada } from '@/shared/ui/nada';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';

interface Props {
  onPress: () => void;
  label?: string;
  /** Says more than the label, where a tile has no room for it. */
  'aria-label'?: string;
  /** The photo that belongs here. It is read out behind a label that doesn't name it. */
  foto?: string;
  /** A second line, which only a tile has room for. */
  hint?: string;
  Icon?: Ikon;
  /** Colours the icon. */
  nada?: Nada;
  /** Any of these three makes it a tile. Without them it is a strip as wide as the form. */
  aspectRatio?: number;
  height?: DimensionValue;
  width?: DimensionValue;
  compact?: boolean;
  required?: boolean;
  disabled?: boolean;
}

/** The dashed place of a photo that is still to be taken. */
export function PhotoUploadEmpty(props: Props) {
  const {
    onPress,
    label = 'Ambil foto',
    foto = '',
    hint,
    Icon = Camera,
    nada = 'aksen',
    aspectRatio,
    height,
    width,
    compact,
    required,
    disabled,
  } = props;
  const palet = useWarna();
  const gaya = gayaKosong(palet);
  const disebut = label.toLowerCase().includes(foto.toLowerCase());
  const ubin = (aspectRatio ?? height ?? width) !== undefined;
  const bentuk = ubin
    ? [
        gaya.ubin,
        compact && gaya.rapat,
        { width: width ?? '100%' },
        height === undefined ? { aspectRatio } : { height },
      ]
    : [gaya.strip, !compact && gaya.stripTinggi];
  return (
    <Sentuh
      aria-label={props['aria-label'] ?? (disebut ? label : `${label}: ${foto}`)}
      disabled={disabled}
      onPress={() => onPress()}
      style={[gaya.kotak, bentuk, required && gaya.wajib]}
    >
      <Icon size={ubin && !compact ? 28 : 20} color={warnaNada(palet)[nada].ikon} />
      <Text
        variant={compact ? 'keterangan' : 'label'}
        warna="sekunder"
        // Android would break a word that is wider than its tile.
        {...(!label.includes(' ') && { numberOfLines: 1, mengecil: true })}
        style={gaya.teks}
      >
        {label}
      </Text>
      {ubin && hint ? (
        <Text variant="keterangan" style={[gaya.teks, compact && gaya.kecil]}>
          {hint}
        </Text>
      ) : null}
    </Sentuh>
  );
}

const gayaKosong = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderStyle: 'dashed',
      borderRadius: radius.lg,
      borderColor: palet.kontrol,
      backgroundColor: palet.permukaanMuda,
    },
    wajib: { borderColor: palet.bahaya },
    strip: { flexDirection: 'row', gap: spacing.md, minHeight: TARGET_SENTUH, paddingHorizontal: spacing.lg },
    stripTinggi: { minHeight: 64 },
    ubin: { gap: spacing.xs, padding: spacing.sm },
    rapat: { paddingHorizontal: spacing.xs },
    teks: { flexShrink: 1, textAlign: 'center' },
    kecil: { fontSize: 11, lineHeight: 14 },
  }),
);
