import Camera from 'lucide-react-native/icons/camera';
import ImageIcon from 'lucide-react-native/icons/image';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { FotoMultiEditor } from '@/components/form/foto/FotoMultiEditor';
import type { SumberKoordinat, Titik } from '@/components/form/titik/aturan';
import type { BacaStempel } from '@/components/form/titik/use-titik-dari-foto';
import { BagianKoordinat } from '@/components/laporan/form/BagianKoordinat';
import type { Form } from '@/shared/form/form';
import type { WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';

interface KartuFotoLokasiProps {
  form: Form<Titik & WithPhotos>;
  lokasi: PenampungLokasi;
  stempel: BacaStempel;
  /** The point is a finding's. */
  lockedFromTemuan: boolean;
}

/** The photos from before the work, and the point that follows from the first of them. */
export function KartuFotoLokasi({ form, lokasi, stempel, lockedFromTemuan }: KartuFotoLokasiProps) {
  return (
    <FormSection
      Icon={Camera}
      title="Foto Sebelum & Lokasi"
      description="Foto sebelum pekerjaan + koordinat GPS"
      required
    >
      <FotoMultiEditor
        form={form}
        tempat="sebelum"
        label="Foto Sebelum"
        helperText={'Foto pertama = sumber koordinat. Tap "Utama" untuk pindah.'}
        counterSuffix="foto sebelum"
        nada="aksen"
        utama="aksen"
        hanyaDiganti
      />
      <BagianKoordinat form={form} lokasi={lokasi} stempel={stempel} terkunci={lockedFromTemuan}>
        {!lockedFromTemuan && <AsalKoordinat form={form} />}
      </BagianKoordinat>
    </FormSection>
  );
}

const TEKS_SUMBER: Record<SumberKoordinat, string> = {
  EXIF: '✓ Dari EXIF foto galeri',
  OCR: '✓ Dari OCR watermark foto',
  GPS: '✓ Dari GPS perangkat',
  MAP: '✓ Dari peta',
  MANUAL: 'Input manual',
};

function AsalKoordinat({ form }: { form: Form<Titik> }) {
  return <Keterangan>{useValue(form, ({ koordinatSource }) => TEKS_SUMBER[koordinatSource ?? 'MANUAL'])}</Keterangan>;
}

export function KartuFotoDokumentasi({ form }: { form: Form<WithPhotos> }) {
  return (
    <FormSection Icon={ImageIcon} title="Foto Dokumentasi" description="Sesudah pekerjaan & kondisi sementara">
      <FotoMultiEditor
        form={form}
        tempat="sesudah"
        label="Foto Sesudah"
        counterSuffix="foto sesudah"
        nada="ok"
        hanyaDiganti
      />
      <FotoMultiEditor
        form={form}
        tempat="sementara"
        label="Foto Sementara"
        counterSuffix="foto sementara"
        nada="pending"
        hanyaDiganti
      />
    </FormSection>
  );
}
