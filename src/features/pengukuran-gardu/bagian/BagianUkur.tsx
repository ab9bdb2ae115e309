import Activity from 'lucide-react-native/icons/activity';
import Sun from 'lucide-react-native/icons/sun';
import { memo, useMemo } from 'react';

import { FormSection } from '@/components/form/FormSection';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { UnbalanceAnalysis } from '@/features/gardu/bagian/UnbalanceAnalysis';
import type { Form } from '@/shared/form/form';
import { useField, useValue } from '@/shared/form/use-form';
import { useWarna } from '@/shared/ui/tema';

import { bacaanDari, bacaNilai, type Fase } from '../aturan/fase';
import { hitungTotalJurusan } from '../aturan/jurusan';
import { tepatSatuFasa, trafoGardu } from '../aturan/snapshot';
import {
  MODEL_JURUSAN,
  susunJurusanPayload,
  ukuranTampil,
  WAKTU_UKUR,
  type IsianJurusan,
  type IsianUkur,
} from '../form/isian';
import { ubahJurusan } from '../form/jurusan';
import { tempatUkur } from '../form/slot-foto';
import { keteranganInduk } from '../form/teks';
import { DaftarJurusan } from './DaftarJurusan';
import { PengukuranGrid } from './PengukuranGrid';
import { RingkasanJurusan } from './RingkasanJurusan';

interface Props {
  form: Form<IsianUkur>;
}

export function KartuWaktu({ form, waktuTerkunci }: Props & { waktuTerkunci: boolean }) {
  const { kuning, sorot } = useWarna();
  const [waktu, onWaktu] = useField(form, 'waktu');
  return (
    <FormSection
      Icon={Sun}
      title="Waktu Pengukuran"
      required
      description={waktuTerkunci ? 'Terkunci dari Work Order' : undefined}
      aksi={
        <PilihanSegmen
          options={WAKTU_UKUR}
          value={waktu}
          onChange={onWaktu}
          warna={(opsi) => (opsi === 'Siang' ? kuning[700] : sorot)}
          disabled={waktuTerkunci}
          lebarOpsi={100}
        />
      }
    />
  );
}

/** The readings in the chosen mode, and under them what they mean. */
export const BagianUkur = memo(function BagianUkur({ form }: Props) {
  const { modeUkur, satuFasa } = useValue(form, ({ modeUkur, garduSnapshot }) => ({
    modeUkur,
    satuFasa: tepatSatuFasa(garduSnapshot),
  }));

  if (modeUkur === 'INDUK') {
    return (
      <FormSection Icon={Activity} title="Pengukuran" required description={keteranganInduk(satuFasa)}>
        <PengukuranGrid
          form={form}
          satuFasa={satuFasa}
          nilai={({ nilai }) => nilai}
          onUbahNilai={(fase, teks) => form.change(({ nilai }) => ({ nilai: { ...nilai, [fase]: teks } }))}
          tempat={(fase) => tempatUkur(null, { fase })}
        />
        <AnalisaInduk form={form} />
      </FormSection>
    );
  }
  return (
    <>
      <DaftarJurusan form={form} model={MODEL_JURUSAN} description="Diukur di ujung jurusan">
        {(id, nomor) => <GridJurusan form={form} satuFasa={satuFasa} id={id} nomor={nomor} />}
      </DaftarJurusan>
      <AnalisaJurusan form={form} />
    </>
  );
});

const GridJurusan = memo(function GridJurusan(props: Props & { satuFasa: boolean; id: string; nomor: number }) {
  const { form, satuFasa, id, nomor } = props;
  const ubah = (fase: Fase, teks: string) =>
    form.change(ubahJurusan<IsianJurusan>(id, (lama) => ({ ...lama, nilai: { ...lama.nilai, [fase]: teks } })));
  return (
    <PengukuranGrid
      form={form}
      satuFasa={satuFasa}
      nama={`Jurusan ${nomor}`}
      nilai={({ jurusan }) => jurusan.find((satu) => satu.id === id)?.nilai}
      onUbahNilai={ubah}
      tempat={(fase) => tempatUkur(id, { fase })}
      awalanFoto={`J${nomor}`}
    />
  );
});

function AnalisaInduk({ form }: Props) {
  return (
    <UnbalanceAnalysis
      {...useValue(form, (isian) => ({ ...bacaNilai(ukuranTampil(isian).nilai), ...trafoGardu(isian.garduSnapshot) }))}
    />
  );
}

function AnalisaJurusan({ form }: Props) {
  const diisi = useValue(form, ({ garduSnapshot, nilai, jurusan }) => ({ garduSnapshot, nilai, jurusan }));
  const { fasa, kapasitasKva } = trafoGardu(diisi.garduSnapshot);
  const jurusan = useMemo(() => susunJurusanPayload(ukuranTampil(diisi).jurusan), [diisi]);
  const total = useMemo(() => hitungTotalJurusan(jurusan, fasa), [jurusan, fasa]);
  return (
    <>
      <RingkasanJurusan jurusan={jurusan} total={total} fasa={fasa} kapasitasKva={kapasitasKva} pratinjau />
      <UnbalanceAnalysis title="Analisa Total Gardu" {...bacaanDari(total)} fasa={fasa} />
    </>
  );
}
