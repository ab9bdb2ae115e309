import Gauge from 'lucide-react-native/icons/gauge';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { WilayahInputRow, WilayahPickerGroup } from '@/components/form/BarisForm';
import { ChipSelect } from '@/components/form/ChipSelect';
import { FormSection, Keterangan, TandaWajib } from '@/components/form/FormSection';
import { fotoBerlabel } from '@/components/form/foto/foto-berlabel';
import { hapusDariForm } from '@/components/form/hapus-beruntun';
import { PickerModal } from '@/components/form/PickerModal';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { useGaleriFoto } from '@/components/foto/use-galeri-foto';
import type { Form } from '@/shared/form/form';
import { changePhotos, isNewPhoto, newPhoto, photosAt, type FormPhoto, type WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { potongTeks } from '@/shared/util/teks';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { opsiTitikUkur, TITIK_LAINNYA, type UkurIsian } from '../../aturan/nilai-ukur';
import { catatanAmbang } from '../../aturan/teks-ukur';
import {
  ALAT_TIER2,
  LABEL_ALAT,
  LABEL_FOTO_ALAT,
  MAKS_FOTO_ALAT,
  rapikanAlat,
  type AlatTier2,
  type AmbangTier2,
  type PengukuranTier2,
} from '../../aturan/ukur';
import type { InfoAmbang } from '../../data/ambang';
import { useTitikUkurTier2 } from '../../data/titik-ukur';
import type { TempatFotoUkur } from '../../form/ukur';
import { BlokAlat } from './BlokAlat';
import { FotoAlat } from './FotoAlat';

const MAKS_HURUF_TITIK = 120;

export interface IsianUkurProps {
  /** Holds the instruments' photos, at these places. They get no stamp. */
  form: Form<WithPhotos>;
  tempat: TempatFotoUkur;
  nilai: UkurIsian;
  /** Gets the change to the latest value, so that two quick changes build on each other. */
  onUbah: (ubah: (lama: UkurIsian) => UkurIsian) => void;
  alatTersedia: readonly string[];
  ambang: AmbangTier2;
  /** For the note that the thresholds may be out of date. */
  infoAmbang?: InfoAmbang;
  /** The measurements of the record that is being corrected. */
  tersimpan?: readonly PengukuranTier2[] | null;
  disabled?: boolean;
  bolehHapusFotoLama?: boolean;
  /** Why stored photos can't be removed. */
  catatanFotoLama?: string;
  judul?: string;
  /** The form decides on the measuring point. */
  titikTetap?: boolean;
  /** Shows the instruments also when there is only one. A caller that doesn't must select it itself. */
  selaluPilihAlat?: boolean;
  tanpaBingkai?: boolean;
  bolehFoto?: boolean;
  /** Instruments that need no photo. */
  tanpaFoto?: readonly AlatTier2[];
  /** Hears of each new photo, for a form that takes its place from them. */
  onFoto?: (foto: PickedPhoto) => void;
}

/** A measurement with one or both instruments: point, values, levels and photos. */
export function IsianUkur(props: IsianUkurProps) {
  const { infoAmbang, judul = 'Pengukuran', tanpaBingkai } = props;
  const catatan = catatanAmbang(infoAmbang);
  const isi = (
    <>
      {catatan && <Keterangan>{catatan}</Keterangan>}
      <PilihanAlat {...props} />
      {!props.titikTetap && <TitikUkur {...props} />}
      <SemuaAlat {...props} />
    </>
  );
  if (tanpaBingkai) return <View style={gaya.kolom}>{isi}</View>;
  return (
    <FormSection Icon={Gauge} title={judul} required description="Normal = Baik · Waspada/Kritis = temuan otomatis">
      {isi}
    </FormSection>
  );
}

function PilihanAlat({ nilai, onUbah, alatTersedia, selaluPilihAlat, disabled }: IsianUkurProps) {
  const pilihan = rapikanAlat(alatTersedia);
  if (pilihan.length < (selaluPilihAlat ? 1 : 2)) return null;
  return (
    <View style={gaya.rapat}>
      <Text variant="label" warna="sekunder">
        Alat ukur
        <TandaWajib />
        {pilihan.length > 1 && ' · boleh keduanya'}
      </Text>
      <ChipSelect
        multi
        options={pilihan}
        value={nilai.alat}
        renderLabel={(alat) => LABEL_ALAT[alat]}
        onChange={(alat) => onUbah((lama) => ({ ...lama, alat: rapikanAlat(alat) }))}
        disabled={disabled}
      />
    </View>
  );
}

function TitikUkur({ nilai, onUbah, disabled }: IsianUkurProps) {
  const titik = useTitikUkurTier2();
  if (nilai.alat.length === 0) return <Keterangan>Pilih alat yang dipakai di titik ini.</Keterangan>;
  return (
    <WilayahPickerGroup>
      <PickerModal
        variant="row"
        label="Titik ukur"
        required
        value={nilai.titikUkur}
        options={opsiTitikUkur(titik, nilai.titikUkur)}
        onChange={(titikUkur) => onUbah((lama) => ({ ...lama, titikUkur }))}
        disabled={disabled}
      />
      {nilai.titikUkur === TITIK_LAINNYA && (
        <WilayahInputRow
          label="Titik lain"
          required
          placeholder="Tulis titik ukur…"
          value={nilai.titikLain}
          onChangeText={(teks) => onUbah((lama) => ({ ...lama, titikLain: potongTeks(teks, MAKS_HURUF_TITIK) }))}
          disabled={disabled}
        />
      )}
    </WilayahPickerGroup>
  );
}

/** The blocks of the chosen instruments, with the viewer and the camera that they share. */
function SemuaAlat(props: IsianUkurProps) {
  const { form, tempat, nilai, disabled, bolehFoto = true, bolehHapusFotoLama = true, catatanFotoLama } = props;
  const foto = useFotoAlat(form, tempat);
  const gambar = useMemo(
    () => nilai.alat.flatMap((alat) => fotoBerlabel(foto[alat], LABEL_FOTO_ALAT[alat])),
    [nilai.alat, foto],
  );
  const { buka, props: galeri } = useGaleriFoto(gambar);
  // The camera closes before it hands over its photos, so its instrument is remembered on its own.
  const [kamera, setKamera] = useState(false);
  const [tujuan, setTujuan] = useState<{ alat: AlatTier2; sisa: number }>({ alat: ALAT_TIER2[0], sisa: 1 });

  const bukaKamera = useFungsiStabil((alat: AlatTier2) => {
    const sisa = MAKS_FOTO_ALAT - foto[alat].length;
    if (sisa <= 0) return;
    setTujuan({ alat, sisa });
    setKamera(true);
  });
  function tambah(dipilih: PickedPhoto): void {
    const bolehMasuk = (lama: readonly FormPhoto[]) =>
      lama.length < MAKS_FOTO_ALAT && !lama.some((satu) => isNewPhoto(satu) && satu.uri === dipilih.uri);
    form.change(
      changePhotos(tempat[tujuan.alat], (lama) =>
        bolehMasuk(lama) ? [...lama, newPhoto(dipilih, { stamp: false })] : lama,
      ),
    );
    props.onFoto?.(dipilih);
  }
  const hapus = useFungsiStabil((alat: AlatTier2, key: string) => {
    const tanpaFoto = changePhotos(tempat[alat], (lama) => lama.filter((satu) => satu.key !== key));
    const nomor = foto[alat].findIndex((satu) => satu.key === key) + 1;
    hapusDariForm(form, `${LABEL_FOTO_ALAT[alat]} ${nomor}`, tanpaFoto);
  });

  return (
    <>
      {rapikanAlat(nilai.alat).map((alat, ke) => (
        <BlokAlat
          key={alat}
          alat={alat}
          pertama={ke === 0}
          nilai={nilai}
          onUbah={props.onUbah}
          ambang={props.ambang}
          tersimpan={props.tersimpan}
          disabled={disabled}
        >
          <FotoAlat
            alat={alat}
            foto={foto[alat]}
            bolehTambah={bolehFoto}
            wajib={bolehFoto && !props.tanpaFoto?.includes(alat)}
            bolehHapusLama={bolehHapusFotoLama}
            catatanLama={catatanFotoLama}
            disabled={disabled}
            onTambah={bukaKamera}
            onHapus={hapus}
            onLihat={buka}
          />
        </BlokAlat>
      ))}
      <PhotoLightbox {...galeri} />
      <InAppCameraModal
        visible={kamera}
        onClose={() => setKamera(false)}
        onCapture={tambah}
        allowMultipleGallery
        multipleGalleryLimit={tujuan.sisa}
      />
    </>
  );
}

function useFotoAlat(form: Form<WithPhotos>, tempat: TempatFotoUkur) {
  const termal = useValue(form, (isian) => photosAt(isian, tempat.THERMOVISION));
  const pd = useValue(form, (isian) => photosAt(isian, tempat.PD));
  return useMemo(() => ({ THERMOVISION: termal, PD: pd }), [termal, pd]);
}

const gaya = StyleSheet.create({ kolom: { gap: spacing.lg }, rapat: { gap: spacing.xs } });
