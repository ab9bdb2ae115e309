import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { FormSection, Keterangan } from '@/components/form/FormSection';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { useGaleriFoto } from '@/components/foto/use-galeri-foto';
import type { Form } from '@/shared/form/form';
import { changePhotos, newPhoto, photosAt } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import { KOMPONEN_GARDU, type KomponenGardu } from '@/shared/master/komponen';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { denganTitikFoto, type IsianInspeksi } from '../form/isian';
import { grupFotoKomponen, LABEL_KOMPONEN } from '../komponen';
import { BarisKomponen } from './BarisKomponen';

interface KartuDaftarPeriksaProps {
  form: Form<IsianInspeksi>;
  /** Shown on tier 2, when the thresholds may be out of date. */
  catatanAmbang: string | null;
  /** A hint at the top of the card. */
  saran: string | null;
}

/** The fixed components of a substation, each with its mark or measurements, its photo and its findings. */
export const KartuDaftarPeriksa = memo(function KartuDaftarPeriksa(props: KartuDaftarPeriksaProps) {
  const { form, catatanAmbang, saran } = props;
  const gaya = gayaDaftar(useWarna());
  const tier2 = useValue(form, ({ tier }) => tier === 2);
  const jumlah = useValue(form, ({ daftar }) => KOMPONEN_GARDU.filter((kode) => daftar[kode].ada).length);
  const { buka, galeri } = useFotoKomponen(form);

  // The camera closes before it hands over its photo, so its component is remembered on its own.
  const [kamera, setKamera] = useState(false);
  const [komponen, setKomponen] = useState<KomponenGardu>(KOMPONEN_GARDU[0]);
  const ambilFoto = useFungsiStabil((kode: KomponenGardu) => {
    setKomponen(kode);
    setKamera(true);
  });

  return (
    <FormSection
      Icon={ClipboardCheck}
      title="Daftar periksa"
      required
      description={`${jumlah}/${KOMPONEN_GARDU.length} komponen ada · tanpa centang = tidak ada · ${
        tier2 ? 'Waspada/Kritis = temuan, pilih itemnya' : 'Temuan → satu temuan per komponen'
      }`}
    >
      {saran && <Keterangan>{saran}</Keterangan>}
      {tier2 && catatanAmbang && <Keterangan>{catatanAmbang}</Keterangan>}
      <View style={gaya.kotak}>
        {KOMPONEN_GARDU.map((kode, ke) => (
          <BarisKomponen
            key={kode}
            pertama={ke === 0}
            form={form}
            kode={kode}
            onFotoKomponen={ambilFoto}
            onLihatFoto={buka}
          />
        ))}
      </View>
      <PhotoLightbox {...galeri} />
      <InAppCameraModal
        visible={kamera}
        onClose={() => setKamera(false)}
        onCapture={(foto) => {
          form.change(changePhotos(grupFotoKomponen(komponen), () => [newPhoto(foto)]));
          form.change(denganTitikFoto(foto));
        }}
      />
    </FormSection>
  );
});

/** One viewer for the photos of all components. */
function useFotoKomponen(form: Form<IsianInspeksi>) {
  const alamat = useValue(form, (isian) =>
    KOMPONEN_GARDU.map((kode) => photosAt(isian, grupFotoKomponen(kode))[0]?.uri ?? ''),
  );
  const gambar = useMemo(
    () =>
      KOMPONEN_GARDU.map((kode, ke) => ({ url: alamat[ke]!, label: `Foto ${LABEL_KOMPONEN[kode]}` })).filter(
        ({ url }) => url !== '',
      ),
    [alamat],
  );
  const { buka, props } = useGaleriFoto(gambar);
  return { buka, galeri: props };
}

const gayaDaftar = buatGaya((palet) =>
  StyleSheet.create({
    kotak: { overflow: 'hidden', borderWidth: 1, borderRadius: radius.lg, borderColor: palet.garis },
  }),
);
