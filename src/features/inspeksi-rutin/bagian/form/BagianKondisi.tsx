import CircleCheck from 'lucide-react-native/icons/circle-check';
import { memo } from 'react';

import { FormSection } from '@/components/form/FormSection';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import type { Form } from '@/shared/form/form';
import { useField, useFormState, useValue } from '@/shared/form/use-form';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { tingkatNilai } from '../../aturan/nilai-ukur';
import { LABEL_KONDISI } from '../../aturan/teks-hasil';
import { LABEL_TINGKAT } from '../../aturan/ukur';
import {
  alatTanpaFoto,
  berukur,
  kondisiHasil,
  nilaiUkurHasil,
  TEMPAT_UKUR,
  ukurTersimpan,
  type IsianHasil,
} from '../../form/isian';
import { useAmbangForm } from '../../form/use-ambang-form';
import type { KondisiHasil } from '../../rekaman';
import { warnaTingkat } from '../../warna';
import { IsianUkur } from '../ukur/IsianUkur';

const KONDISI: readonly KondisiHasil[] = ['BAIK', 'TEMUAN'];

interface BagianProps {
  form: Form<IsianHasil>;
}

/** Whether all is well at the point: as the inspector sees it, or on tier 2 as the instruments do. */
export const BagianKondisi = memo(function BagianKondisi({ form }: BagianProps) {
  return useValue(form, berukur) ? <KondisiTerukur form={form} /> : <KondisiTerlihat form={form} />;
});

function KondisiTerlihat({ form }: BagianProps) {
  const [kondisi, ubah] = useField(form, 'kondisi');
  const { hijau, bahaya } = useWarna();
  return (
    <FormSection Icon={CircleCheck} title="Kondisi" required>
      <PilihanSegmen
        aria-label="Kondisi"
        lebar="100%"
        options={KONDISI}
        value={kondisi}
        renderLabel={(opsi) => LABEL_KONDISI[opsi]}
        warna={(opsi) => (opsi === 'BAIK' ? hijau[700] : bahaya)}
        onChange={ubah}
      />
    </FormSection>
  );
}

function KondisiTerukur({ form }: BagianProps) {
  const { sasaran } = form.read();
  const ukur = useValue(form, (isian) => isian.ukur);
  const ambang = useValue(form, (isian) => isian.ambang);
  const menyimpan = useFormState(form, ({ status }) => status === 'saving');
  const infoAmbang = useAmbangForm(form, true);
  return (
    <>
      <IsianUkur
        form={form}
        tempat={TEMPAT_UKUR}
        nilai={ukur}
        onUbah={(ubah) => form.change((isian) => ({ ukur: ubah(isian.ukur) }))}
        alatTersedia={sasaran.alat}
        tersimpan={ukurTersimpan({ sasaran })}
        disabled={menyimpan}
        bolehHapusFotoLama={sasaran.jenis !== 'koreksi' || !sasaran.ukur?.terkunci}
        catatanFotoLama="Foto tersimpan belum terbaca dari server — bisa ditambah, belum bisa dilepas."
        tanpaFoto={alatTanpaFoto({ sasaran })}
        ambang={ambang}
        infoAmbang={infoAmbang}
      />
      <KondisiOtomatis form={form} />
    </>
  );
}

function KondisiOtomatis({ form }: BagianProps) {
  const { gelap, slate } = useWarna();
  const { kondisi, terburuk } = useValue(form, (isian) => ({
    kondisi: kondisiHasil(isian),
    terburuk: tingkatNilai(nilaiUkurHasil(isian), isian.ambang, ukurTersimpan(isian))?.terburuk,
  }));
  return (
    <FormSection
      Icon={CircleCheck}
      title="Kondisi"
      description="Otomatis dari tingkat ukur — Normal = Baik, Waspada/Kritis = Terdapat temuan"
    >
      {kondisi && terburuk ? (
        <Text variant="subjudul" aria-live="polite">
          {`${LABEL_KONDISI[kondisi]} · tingkat `}
          <Text style={{ color: warnaTingkat(terburuk, gelap) }}>{LABEL_TINGKAT[terburuk]}</Text>
        </Text>
      ) : (
        <Text variant="isi" style={{ color: slate[400] }}>
          Isi angka ukur dulu
        </Text>
      )}
    </FormSection>
  );
}
