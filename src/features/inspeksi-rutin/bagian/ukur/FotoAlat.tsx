import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { Keterangan, TandaWajib } from '@/components/form/FormSection';
import { UbinFoto, UKURAN_UBIN } from '@/components/form/foto/UbinFoto';
import { PhotoUploadEmpty } from '@/components/foto/PhotoUploadEmpty';
import { isNewPhoto, type FormPhoto } from '@/shared/form/photos';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { LABEL_FOTO_ALAT, MAKS_FOTO_ALAT, type AlatTier2 } from '../../aturan/ukur';
import { KATA_UBIN } from './kata-ubin';

const PETUNJUK: Readonly<Record<AlatTier2, string>> = {
  THERMOVISION: 'gambar kamera termal',
  PD: 'layar alat dengan nilainya',
};

interface FotoAlatProps {
  alat: AlatTier2;
  /** The stored photos first. */
  foto: readonly FormPhoto[];
  bolehTambah: boolean;
  wajib: boolean;
  bolehHapusLama: boolean;
  catatanLama?: string;
  disabled?: boolean;
  onTambah: (alat: AlatTier2) => void;
  onHapus: (alat: AlatTier2, key: string) => void;
  onLihat: (uri: string) => void;
}

/** The photos of one instrument. Typing a value doesn't draw them again. */
export const FotoAlat = memo(function FotoAlat(props: FotoAlatProps) {
  const { alat, foto, bolehTambah, wajib, bolehHapusLama, catatanLama, disabled, onTambah, onHapus, onLihat } = props;
  const label = LABEL_FOTO_ALAT[alat];
  const bisaHapus = (satu: FormPhoto) => !disabled && (isNewPhoto(satu) || bolehHapusLama);
  return (
    <View style={gaya.bagian}>
      <View style={gaya.kepala}>
        <View style={gaya.nama}>
          <Text variant="label" warna="sekunder">
            {label}
            {wajib && <TandaWajib />}
          </Text>
          <Text variant="keterangan" style={gaya.petunjuk}>
            {bolehTambah
              ? `${wajib ? 'min. 1' : 'opsional'} · ${PETUNJUK[alat]}`
              : 'hanya pembuat/Admin yang bisa menambah foto'}
          </Text>
        </View>
        <Text variant="keterangan" warna={wajib && foto.length === 0 ? 'bahaya' : undefined} style={gaya.jumlah}>
          {`${foto.length}/${MAKS_FOTO_ALAT}`}
        </Text>
      </View>
      <View style={gaya.deret}>
        {foto.map((satu, ke) => (
          <UbinFoto
            key={satu.key}
            foto={satu}
            nama={`${label} ${ke + 1}`}
            ukuran="persegi"
            kata={KATA_UBIN}
            onLihat={() => onLihat(satu.uri)}
            onHapus={bisaHapus(satu) ? () => onHapus(alat, satu.key) : undefined}
          />
        ))}
        {bolehTambah && !disabled && foto.length < MAKS_FOTO_ALAT && (
          <PhotoUploadEmpty
            {...UKURAN_UBIN.persegi}
            compact
            label="Tambah"
            aria-label="Tambah foto (kamera atau galeri)"
            onPress={() => onTambah(alat)}
          />
        )}
      </View>
      {!bolehHapusLama && catatanLama && foto.some((satu) => !isNewPhoto(satu)) && (
        <Keterangan>{catatanLama}</Keterangan>
      )}
    </View>
  );
});

const gaya = StyleSheet.create({
  bagian: { gap: spacing.sm },
  kepala: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
  nama: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing.md },
  petunjuk: { flexShrink: 1 },
  jumlah: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  deret: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
});
