import Crosshair from 'lucide-react-native/icons/crosshair';
import ImageIcon from 'lucide-react-native/icons/image';
import MapPin from 'lucide-react-native/icons/map-pin';
import NotebookPen from 'lucide-react-native/icons/notebook-pen';

import { FormSection } from '@/components/form/FormSection';
import { FotoMultiEditor } from '@/components/form/foto/FotoMultiEditor';
import { KolomTeks } from '@/components/form/KolomTeks';
import type { BacaStempel } from '@/components/form/titik/use-titik-dari-foto';
import { BagianKoordinat } from '@/components/laporan/form/BagianKoordinat';
import { BagianWilayah } from '@/components/laporan/form/BagianWilayah';
import { PilihanTingkat } from '@/components/laporan/form/PilihanTingkat';
import { useSegmenTerdekat } from '@/components/laporan/form/use-segmen-terdekat';
import { segmenDari } from '@/components/laporan/form/wilayah';
import { SaranSegmenTerdekat } from '@/components/wilayah/SaranSegmenTerdekat';
import type { Form } from '@/shared/form/form';
import { useField, useValue } from '@/shared/form/use-form';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { buatWilayahMemory } from '@/shared/wilayah/wilayah-memory';

import { GRUP_FOTO_GANGGUAN, LABEL_GRUP_FOTO_GANGGUAN, type GrupFotoGangguan } from '../../aturan/dasar';
import { samaNama } from '../../aturan/ringkas';
import { bisaDihapus, muatanGrup, type IsianGangguan } from '../../form/isian';

interface BagianProps {
  form: Form<IsianGangguan>;
}

export const gangguanWilayahMemory = buatWilayahMemory('dorirur.gangguan.wilayah.recent.', {
  wajib: ['up3', 'ulp', 'penyulang'],
});

const TINGKAT_OPSIONAL = ['zona', 'segmen'] as const;
/** The spreadsheet has all but the segment. */
const DARI_SPREADSHEET = { up3: true, ulp: true, penyulang: true, zona: true };

interface BagianTempatProps extends BagianProps {
  lokasi: PenampungLokasi;
  stempel: BacaStempel;
}

/** Which part of which feeder, and the point of the cause. */
export function BagianTempat({ form, lokasi, stempel }: BagianTempatProps) {
  const pelengkap = useValue(form, ({ dimuat }) => dimuat?.pelengkap === true);
  return (
    <>
      {pelengkap ? (
        <SegmenSaja form={form} lokasi={lokasi} />
      ) : (
        <BagianWilayah
          form={form}
          lokasi={lokasi}
          memory={gangguanWilayahMemory}
          opsional={TINGKAT_OPSIONAL}
          zonaBebas
          unitTetap
        />
      )}
      <FormSection Icon={Crosshair} title="Titik penyebab">
        <BagianKoordinat form={form} lokasi={lokasi} stempel={stempel} opsional fotoAsal="eviden" />
      </FormSection>
    </>
  );
}

/**
 * Only the segment can be chosen. Segments of several feeders and zones have the same name, so of the nearest ones those
 * that lie elsewhere than the outage aren't offered.
 */
function SegmenSaja({ form, lokasi }: Omit<BagianTempatProps, 'stempel'>) {
  const wilayah = useValue(form, segmenDari);
  const { penyulang, zona } = wilayah;
  const { saran, ...terdekat } = useSegmenTerdekat({ form, lokasi });
  return (
    <FormSection Icon={MapPin} title="Wilayah">
      <SaranSegmenTerdekat
        {...terdekat}
        saran={saran.filter(
          ({ isian }) => samaNama(isian.penyulang, penyulang) && (!zona || samaNama(isian.zona, zona)),
        )}
        segmenAktif={wilayah.segmen}
        onPick={({ segmen }) => form.change({ segmen })}
      />
      <PilihanTingkat
        wilayah={wilayah}
        tetap={{}}
        terkunci={DARI_SPREADSHEET}
        opsional={TINGKAT_OPSIONAL}
        zonaBebas
        onPilih={(_, segmen) => form.change({ segmen })}
      />
    </FormSection>
  );
}

const PETUNJUK: Readonly<Record<GrupFotoGangguan, string>> = {
  eviden: 'Kondisi penyebab gangguan saat ditemukan. Foto pertama dipakai membaca koordinat.',
  tindak_lanjut: 'Hasil penanganan / perbaikan setelah gangguan.',
};

export function BagianFotoGangguan({ form }: BagianProps) {
  return (
    <FormSection Icon={ImageIcon} title="Foto">
      {GRUP_FOTO_GANGGUAN.map((grup) => (
        <GrupFoto key={grup} form={form} grup={grup} />
      ))}
    </FormSection>
  );
}

function GrupFoto({ form, grup }: BagianProps & { grup: GrupFotoGangguan }) {
  const maks = useValue(form, (isian) => muatanGrup(isian, grup));
  const label = LABEL_GRUP_FOTO_GANGGUAN[grup];
  return (
    <FotoMultiEditor
      form={form}
      tempat={grup}
      label={label}
      helperText={PETUNJUK[grup]}
      ajakan={`Ambil foto ${label}`}
      bisaDihapus={(foto) => bisaDihapus(form.read(), grup, foto)}
      maks={maks}
      compact
    />
  );
}

export function BagianDeskripsi({ form }: BagianProps) {
  const [deskripsi, ubah] = useField(form, 'deskripsi');
  return (
    <FormSection Icon={NotebookPen} title="Deskripsi" description="Opsional">
      <KolomTeks
        aria-label="Deskripsi"
        multiline
        numberOfLines={3}
        maxLength={2000}
        placeholder="Kronologi, kondisi di lapangan, penanganan"
        value={deskripsi}
        onChangeText={ubah}
      />
    </FormSection>
  );
}
