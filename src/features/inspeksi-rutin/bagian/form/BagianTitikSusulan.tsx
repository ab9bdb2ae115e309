import MapPin from 'lucide-react-native/icons/map-pin';
import ScanText from 'lucide-react-native/icons/scan-text';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { TapToOcrModal } from '@/components/camera/TapToOcrModal';
import { FormSection } from '@/components/form/FormSection';
import { teksTitik } from '@/components/lokasi/isian-koordinat';
import { MiniMap } from '@/components/lokasi/MiniMap';
import { TombolSumberKoordinat } from '@/components/lokasi/TombolSumberKoordinat';
import { useValue } from '@/shared/form/use-form';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { labelSumberTitik } from '../../aturan/susulan';
import { fotoUtamaBaru, titikAkhirSusulan } from '../../form/isian';
import { titikSusulan } from '../../form/titik';
import { petunjukBaca } from '../../form/use-titik';
import { PesanBaca, TombolPeta, type BagianTitikProps } from './BagianTitik';

/** The size of a photo whose own isn't known. */
const UKURAN_FOTO = { width: 1200, height: 1600 };

/** Where the result of a past patrol is. The phone's position says nothing about that. */
export const BagianTitikSusulan = memo(function BagianTitikSusulan(props: Omit<BagianTitikProps, 'lokasi'>) {
  const { form, aksi } = props;
  const { titik, bacaan, diTiang } = useValue(form, (isian) => ({
    titik: isian.titik.lokasi,
    bacaan: isian.titik.bacaan,
    diTiang: titikAkhirSusulan(isian)?.sumber === 'TIANG',
  }));
  const tersimpan = titikSusulan(titik);
  const kosong = diTiang
    ? 'Opsional bila tiang dipilih — titik foto membantu menyarankan segmen & tiang.'
    : 'Belum ada titik — pilih foto berlokasi/berwatermark, atau pilih di peta.';
  return (
    <FormSection
      Icon={MapPin}
      title="Titik lokasi"
      required={!diTiang}
      description={
        diTiang
          ? 'Titik hasil = koordinat tiang terpilih'
          : 'Dari lokasi foto, watermark foto, atau peta — bukan bukti hadir'
      }
    >
      <Text variant="keterangan" warna={tersimpan ? 'sekunder' : 'redup'}>
        {tersimpan ? `${labelSumberTitik(tersimpan)} · ${teksTitik(tersimpan)}` : kosong}
      </Text>
      {bacaan && <PesanBaca status={bacaan} />}
      <View style={gaya.baris}>
        <BacaWatermark {...props} />
        <TombolPeta form={form} aksi={aksi} keterangan="Geser peta ke titiknya" />
      </View>
      {tersimpan && <MiniMap latitude={tersimpan.latitude} longitude={tersimpan.longitude} height={112} />}
    </FormSection>
  );
});

/** Lets the officer point at the coordinates on the photo. */
function BacaWatermark({ form, aksi }: Omit<BagianTitikProps, 'lokasi'>) {
  const { foto, membaca, aktif } = useValue(form, (isian) => ({
    foto: fotoUtamaBaru(isian),
    membaca: isian.titik.membaca !== null,
    aktif: isian.titik.lokasi?.sumber === 'OCR',
  }));
  const [terbuka, setTerbuka] = useState(false);
  const gambar = foto?.utuh ?? foto;
  const ukuran = gambar && gambar.width > 0 && gambar.height > 0 ? gambar : UKURAN_FOTO;
  return (
    <>
      <TombolSumberKoordinat
        Icon={ScanText}
        judul="Baca watermark"
        keterangan={foto ? 'Ketuk area koordinat di foto' : 'Pilih foto dulu'}
        aktif={aktif}
        memuat={membaca}
        disabled={!foto}
        onPress={() => setTerbuka(true)}
      />
      {gambar && (
        <TapToOcrModal
          visible={terbuka}
          imageUri={gambar.uri}
          imageWidth={ukuran.width}
          imageHeight={ukuran.height}
          deviceGps={petunjukBaca(form.read(), null) ?? undefined}
          onFound={aksi.pakaiKetukan}
          onClose={() => setTerbuka(false)}
        />
      )}
    </>
  );
}

const gaya = StyleSheet.create({ baris: { flexDirection: 'row', gap: spacing.md } });
