import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import type { FormPhoto } from '@/shared/form/photos';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { Lencana } from '@/shared/ui/Chip';
import { warnaNada, type Nada } from '@/shared/ui/nada';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { PUTIH, TIRAI_DIALOG } from '@/shared/ui/warna';

export const UKURAN_UBIN = {
  biasa: { width: 96, height: 128 },
  persegi: { width: 88, height: 88 },
  kecil: { width: 64, height: 64 },
} as const;

/**
 * A full target would reach the middle of a small tile, where a tap that means "show it" would delete the photo. So it grows
 * outwards, up to the next tile.
 */
export const JANGKAUAN_HAPUS = {
  biasa: undefined,
  persegi: { top: 10, right: 12, bottom: 2, left: 2 },
  kecil: { top: 14, right: 8, bottom: 0, left: 0 },
} as const;

export interface KataUbin {
  baru: string;
  lihat: string;
  hapus: string;
}

interface UbinFotoProps {
  foto: FormPhoto;
  /** The photo's name for screen readers. */
  nama: string;
  ukuran: keyof typeof UKURAN_UBIN;
  /** Marks it as the main photo. */
  utama?: Nada;
  /** Marks a photo that was added in this form too, and not only a stored one. */
  tandaiBaru?: boolean;
  /** A form's own words for its tiles. Only new photos have a badge then. */
  kata?: KataUbin;
  onLihat: () => void;
  /** Without it the tile has no delete button. */
  onHapus?: () => void;
  onSetPrimary?: () => void;
}

/** One photo of a `FotoMultiEditor`. */
export function UbinFoto(props: UbinFotoProps) {
  const { foto, nama, utama, tandaiBaru, kata, onLihat, onHapus, onSetPrimary } = props;
  const palet = useWarna();
  const ukuran = UKURAN_UBIN[props.ukuran];
  const jangkauan = JANGKAUAN_HAPUS[props.ukuran];
  const kecil = props.ukuran === 'kecil';
  const tersimpan = foto.stage === 'stored';
  const tandaTersimpan = tersimpan && (foto.badge ?? (kata ? null : 'TERSIMPAN'));
  const tandaBaru = !tersimpan && (kata?.baru ?? (tandaiBaru && 'BARU'));
  const tanda = utama ? 'UTAMA' : tandaTersimpan || tandaBaru;
  const nada = utama ?? (tandaiBaru && !tersimpan ? 'aksen' : undefined);
  const bingkai = nada && { borderWidth: 2, borderColor: warnaNada(palet)[nada].ikon };
  return (
    <View style={{ width: ukuran.width }}>
      <Sentuh aria-label={kata?.lihat ?? `Lihat ${nama}`} onPress={onLihat} style={[gaya.ubin, ukuran, bingkai]}>
        <CachedImage uri={kata ? fotoKecil(foto.uri, ukuran.width) : foto.uri} style={StyleSheet.absoluteFill} />
        {foto.stage === 'waiting' && (
          <ActivityIndicator aria-label="Menstempel foto…" color={PUTIH} style={gaya.tirai} />
        )}
        {tanda && (
          <Lencana
            label={tanda}
            nada={nada}
            style={[gaya.tanda, utama ? gaya.atas : gaya.bawah]}
            gayaLabel={gaya.teksTanda}
          />
        )}
      </Sentuh>
      {onHapus && (
        <TombolIkon
          label={kata?.hapus ?? `Hapus ${nama}`}
          Icon={X}
          sisi={kecil ? 22 : 26}
          {...(jangkauan && { hitSlop: jangkauan })}
          ukuranIkon={14}
          warna={PUTIH}
          onPress={onHapus}
          style={[gaya.hapus, kecil && gaya.pojok]}
        />
      )}
      {onSetPrimary && (
        <Tombol
          label="Jadikan Utama"
          rupa="polos"
          onPress={onSetPrimary}
          style={gaya.jadikan}
          gayaLabel={gaya.teksKecil}
        />
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  ubin: { overflow: 'hidden', borderWidth: 0, borderRadius: radius.md },
  tirai: { ...StyleSheet.absoluteFill, backgroundColor: TIRAI_DIALOG },
  tanda: { position: 'absolute', left: 2, paddingHorizontal: spacing.xs, paddingVertical: 0 },
  // At the top it leaves the photo's stamp in view, but a longer word would meet the delete button there.
  atas: { top: spacing.xs },
  bawah: { bottom: 2 },
  teksTanda: { fontSize: 8.5, lineHeight: 14 },
  hapus: { position: 'absolute', top: spacing.xs, right: spacing.xs, backgroundColor: TIRAI_DIALOG },
  pojok: { top: 0, right: 0 },
  jadikan: { paddingHorizontal: 0 },
  teksKecil: { fontSize: 11.5 },
});
