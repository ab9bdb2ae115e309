import MapPin from 'lucide-react-native/icons/map-pin';
import { useState } from 'react';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { TANPA_TITIK, type SumberKoordinat } from '@/components/form/titik/aturan';
import { useAkurasiTitik } from '@/components/form/titik/use-akurasi-titik';
import {
  GalatGps,
  hanyaPosisiKasar,
  IsianTitik,
  PesanOcr,
  usePakaiGps,
} from '@/components/laporan/form/BagianKoordinat';
import { derajatDariTeks, titikDariIsian } from '@/components/lokasi/isian-koordinat';
import { MiniMap } from '@/components/lokasi/MiniMap';
import { CoordPickerModal } from '@/components/lokasi/pemilih/CoordPickerModal';
import { TombolGpsSaatIni } from '@/components/lokasi/TombolAksiKoordinat';
import { useLapisanGardu } from '@/features/gardu/data/lapisan-peta';
import { lingkupUnit } from '@/features/gardu/form/isian';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { useWarna } from '@/shared/ui/tema';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { pilihGardu, titikTerkunci, type IsianTemuan } from '../../form/isian';

const TEKS_SUMBER: Readonly<Record<SumberKoordinat, string>> = {
  EXIF: '✓ Dari EXIF foto',
  OCR: '✓ Dari OCR watermark',
  GPS: '✓ Dari GPS perangkat',
  MAP: '✓ Dari peta',
  MANUAL: 'Input manual',
};

interface BagianProps {
  form: Form<IsianTemuan>;
  lokasi: PenampungLokasi;
}

/** Where the finding is. Once a substation with a point is chosen, that one counts. */
export function BagianTitik({ form, lokasi }: BagianProps) {
  const terkunci = useValue(form, titikTerkunci);
  const sumber = useValue(form, ({ koordinatSource }) => TEKS_SUMBER[koordinatSource ?? 'MANUAL']);
  const petunjuk = useValue(form, petunjukGardu);
  const dipeta = useValue(form, ({ latitude, longitude }) => titikDariIsian(latitude, longitude));
  const { location, isRequested, pakaiGps } = usePakaiGps({ form, lokasi });
  const [memilih, setMemilih] = useState(false);

  // Beside a point that was known roughly, the phone's present accuracy would pass for the point's.
  const meter = useAkurasiTitik({ form, lokasi }) ?? location?.accuracy;
  const akurasi = typeof meter === 'number' ? ` · akurasi ±${Math.round(meter)} m` : '';
  return (
    <FormSection
      Icon={MapPin}
      title="Koordinat GPS"
      required
      description={sumber + akurasi}
      aksi={!terkunci && <TombolGpsSaatIni memuat={isRequested} onPress={pakaiGps} />}
    >
      <PesanOcr form={form} />
      <IsianTitik form={form} lokasi={lokasi} editable={!terkunci} />
      {petunjuk && <Keterangan>{petunjuk}</Keterangan>}
      {!terkunci && <GalatGps lokasi={lokasi} />}
      <MiniMap
        latitude={dipeta?.latitude}
        longitude={dipeta?.longitude}
        height={112}
        labelBuka={terkunci ? undefined : 'Pilih di Peta'}
        onExpand={terkunci ? undefined : () => setMemilih(true)}
      />
      <PemilihTitik form={form} lokasi={lokasi} visible={memilih} onClose={() => setMemilih(false)} />
    </FormSection>
  );
}

const garduBisaDipilih = ({ objek, dimuat }: IsianTemuan) => objek === 'GARDU' && !dimuat;

function petunjukGardu(isian: IsianTemuan): string | null {
  if (isian.objek !== 'GARDU') return null;
  if (titikTerkunci(isian)) return `Dikunci ke titik aset gardu ${isian.gardu?.kodeGardu}.`;
  return isian.gardu
    ? 'Gardu ini belum punya koordinat di data aset — isi dari GPS, foto, atau peta.'
    : 'Dipakai untuk saran gardu terdekat, lalu dikunci ke titik aset gardu yang dipilih.';
}

/** The map on which the point is set. Its pin snaps to substations, and a form about one can choose it there. */
function PemilihTitik({ form, lokasi, visible, onClose }: BagianProps & { visible: boolean; onClose: () => void }) {
  const { aksen } = useWarna();
  const user = useAuth((state) => state.user);
  const lingkup = useValue(form, (isian) => lingkupUnit(user, isian));
  const onPilih = useFungsiStabil((gardu: AsetGardu) =>
    form.change((isian) => (garduBisaDipilih(isian) ? pilihGardu(gardu, isian, null) : {})),
  );
  const aset = useLapisanGardu(lingkup, { terbuka: visible, warna: aksen, onPilih });
  // An edit may be made far from the work. A new finding's map waits for the exact place.
  const kasar = form.opening.kind !== 'edit' && hanyaPosisiKasar(form.read(), lokasi.get());
  const { latitude, longitude } = kasar ? TANPA_TITIK : form.read();
  return (
    <CoordPickerModal
      visible={visible}
      initialLat={derajatDariTeks(latitude)}
      initialLng={derajatDariTeks(longitude)}
      aset={aset}
      onConfirm={(lat, lng) =>
        form.change((isian) =>
          titikTerkunci(isian) ? {} : { latitude: String(lat), longitude: String(lng), koordinatSource: 'MAP' },
        )
      }
      onClose={onClose}
    />
  );
}
